"""One round at a table of the test server: the deal, the calls, the bottom, the tricks and the score.

The table (see tables.py) tells events, asks the people and says how long to rest; a seat that gives no answer is
played by the computer.
"""
import random

from OrvikCode import rulecraft as rules

from server import referee

RANK = rules.LEAD_RANK
CODES = [*rules.SUITS, *rules.JOKERS]
FIRST_COMPUTER_CALL = 5 * 4  # cards dealt
TOO_MANY_TRUMPS_TO_BURY = 15
ATTACKERS_WIN_AT = 80


def calling_card(code):
    return (code, code) if code in rules.JOKERS else (RANK, code)


def calling_card_counts(hand):
    return {code: hand.count(calling_card(code)) for code in CODES}


def order_from(seat):
    return [(seat + step) % 4 for step in range(4)]


class Round:
    def __init__(self, table):
        self.table = table
        self.players = [rules.RuleBasedBot(seat, None, RANK) for seat in range(4)]
        self.host = None
        self.called_card = None
        self.trump = (None, RANK)
        self.bottom = []
        self.plays_alone = False  # a host who holds both called cards and has buried one
        self.counter_calls = []  # (seat, code)
        self.offers = set()  # (seat, code)
        self.defense, self.attack = [], []
        self.is_revealed = False
        self.tricks = []  # of (seat, cards)
        self.scores = [0] * 4
        self.total = None

    async def play(self):
        """Plays the round, and answers why it ended early, if it did."""
        await self.table.tell("table.started")
        await self.deal()
        if self.host is None:
            return {"reason": "no_call"}
        await self.lay_first_bottom()
        await self.ask_for_counter_calls()
        if self.plays_alone and not self.counter_calls:
            return {"reason": "baguo", "bottom_cards": self.bottom}
        await self.form_sides()
        leader = self.host
        while all(player.hand for player in self.players):
            leader = await self.play_trick(leader)
            if leader is None:
                return {"reason": "invalid_play"}
        await self.settle(leader)

    def hands(self):
        return [player.hand for player in self.players]

    # The deal.

    async def deal(self):
        deck = rules.create_deck(2)
        random.shuffle(deck)
        self.bottom = deck[100:]
        await self.table.tell("deal.started")
        await self.table.rest(1.5)
        for number, card in enumerate(deck[:100]):
            seat, hand = number % 4, self.players[number % 4].hand
            hand.append(card)
            await self.table.tell_seat(seat, "card.dealt", hand=hand, calling_card_counts=calling_card_counts(hand))
            if number >= FIRST_COMPUTER_CALL and not self.table.seats[seat]:
                await self.call_for_computer(seat)
            await self.table.rest(0.1)
        if self.host is None:
            await self.assign_host()
        for seat, hand in enumerate(self.hands()):
            await self.table.tell_seat(seat, "deal.finished", hand=hand)
        if self.host is not None:
            await self.table.tell("deal.finished", host_player=self.host)
            await self.table.rest(2)

    async def call_for_computer(self, seat):
        hand = self.players[seat].hand
        for suit in rules.SUITS:
            if hand.count((RANK, suit)) == 1 and sum(card[1] == suit for card in hand) > 5:
                return await self.call(seat, suit)

    async def assign_host(self):
        for seat, hand in enumerate(self.hands()):
            for suit in rules.SUITS:
                if hand.count((RANK, suit)) == 1:
                    return await self.call(seat, suit, "card.assigned")

    async def call(self, seat, suit, event="card.called"):
        """Of two calls that cross, the first one counts."""
        if self.host is not None:
            return
        self.host, self.called_card, self.trump = seat, (RANK, suit), (suit, RANK)
        await self.table.tell(event, called_suit=suit, host_player=seat, nickname=self.table.name_of(seat))

    # The bottom.

    async def lay_first_bottom(self):
        holds_both = (self.players[self.host].hand + self.bottom).count(self.called_card) == 2
        self.plays_alone = holds_both
        await self.lay_bottom(self.host, "card.bottom", is_baguo=holds_both)
        self.plays_alone = holds_both and self.called_card in self.bottom
        await self.table.tell("card.bottom", host_player=self.host)
        await self.table.rest(1)

    async def lay_bottom(self, seat, event, **fields):
        player = self.players[seat]
        player.hand, _ = rules.pickup_bottom(player.hand, self.bottom, *self.trump)
        counts = calling_card_counts(player.hand)
        answer = await self.table.ask(
            seat, "card.bottom", event, hand=player.hand, calling_card_counts=counts, **fields)
        if answer:
            self.bottom = rules.freeze_cards(answer["bottom_cards"])
            self.check_bottom(seat, answer, counts)
            for card in self.bottom:
                player.hand.remove(card)
            return
        trumps = [card for card in player.hand if RANK in card or card[1] in (*rules.JOKERS, self.called_card[1])]
        alone = seat == self.host and self.plays_alone and len(trumps) < TOO_MANY_TRUMPS_TO_BURY
        player.hand, self.bottom = rules.discard_bottom(player.hand, *self.trump, alone, self.called_card[1])
        await self.table.tell_seat(seat, "bottom.timeout", hand=player.hand)

    def check_bottom(self, seat, answer, counts):
        fault = referee.fault_of_bottom(self.players[seat].hand, self.bottom, self.called_card)
        if fault:
            raise ValueError(f"seat {seat} laid {self.bottom}: {fault}")
        # One called card buried by a host who holds both is no calling card any more.
        alone = seat == self.host and self.plays_alone and self.called_card in self.bottom
        counts[self.called_card[1]] -= alone
        if (answer["is_baguo"], answer["calling_card_counts"]) != (alone, counts):
            self.table.complain(f"seat {seat} laid the bottom with {answer}, expected {alone}, {counts}")

    # Counter-calls: one round without the host, and another one when somebody stood up.

    async def ask_for_counter_calls(self):
        await self.table.tell("anti_call.waiting")
        await self.table.rest(1)
        declined = {self.host}
        for seat in order_from(self.host):
            await self.ask_for_counter_call(seat, declined)
        if not self.counter_calls:
            return await self.table.tell("anti_call.none")
        declined.remove(self.host)
        for seat in order_from(self.host):
            await self.ask_for_counter_call(seat, declined)

    async def ask_for_counter_call(self, seat, declined):
        last_caller, in_force = self.counter_calls[-1] if self.counter_calls else (None, None)
        value = rules.ANTI_CALL_SUIT_VALUE
        hand = self.players[seat].hand
        codes = [code for code in CODES
                 if hand.count(calling_card(code)) == 2 and value[code] > value.get(in_force, 0)]
        if not codes or seat == last_caller or seat in declined:
            return
        if self.table.seats[seat]:
            self.offers.update((seat, code) for code in codes)
            answer = await self.table.ask(seat, "anti_call", "anti_call.calling", seconds=30, anti_suits=codes)
            code = answer and answer["suit"]
            if code and code not in codes:
                raise ValueError(f"seat {seat} counter-called {code}, not one of {codes}")
        else:
            code = next(iter(rules.check_anti_call(codes, hand, in_force)[1]), None)
        if not code:
            return declined.add(seat)
        self.counter_calls.append((seat, code))
        self.trump = (code, RANK)
        nickname = self.table.name_of(seat)
        await self.table.tell("anti_call.called", player=seat, anti_called_trump=code, nickname=nickname)
        await self.lay_bottom(seat, "anti_call.called", anti_called_trump=code, anti_suits=codes)
        await self.table.rest(2)

    def was_offered(self, seat, code):
        return not self.tricks and any(seat == asked and code in (None, offer) for asked, offer in self.offers)

    # The tricks.

    async def form_sides(self):
        _, self.defense, self.attack = rules.find_partners(self.players, self.called_card)
        for player in self.players:
            player.trump_suit = self.trump[0]
            player.is_anti_called = bool(self.counter_calls)
            player.in_attack_team = player.player_id in self.attack
            player.hand.sort(key=lambda card: rules.card_sort_key(card, *self.trump))
        await self.table.tell("called_card.reveal", called_suit=self.called_card[1], trump_suit=self.trump[0],
                              host_player=self.host)
        await self.table.rest(2)

    async def play_trick(self, leader):
        """Answers who leads next; nobody after a play that breaks the rules."""
        await self.table.tell("trick.started")
        trick = []
        for seat in order_from(leader):
            cards = await self.cards_of_turn(seat, trick)
            fault = referee.fault_of_play(seat, cards, trick, self.hands(), self.trump)
            if fault:
                self.table.complain(f"seat {seat} played {cards} on {trick} from {self.players[seat].hand}: {fault}")
                return None
            for card in cards:
                self.players[seat].hand.remove(card)
            trick.append((seat, cards))
            await self.table.tell("card.played", player=seat, trick_leader=leader, played_cards=cards)
            await self.reveal_partner(seat, cards)
            await self.table.rest(1)
        self.tricks.append(trick)
        winner = rules.get_winner(trick, *self.trump)
        self.scores[winner] += rules.calculate_score(trick)
        await self.tell_scores()
        await self.table.rest(1)
        return winner

    async def cards_of_turn(self, seat, trick):
        answer = await self.table.ask(seat, "card.play", "card.play", saved_hands=self.hands(), trick=trick)
        if answer:
            return rules.freeze_cards(answer["cards"])
        player = self.players[seat]
        player.total_attack_score = self.table_score()
        cards = player.play(trick)
        return cards if trick else referee.standing_lead(seat, cards, self.hands(), self.trump)

    async def reveal_partner(self, seat, cards):
        shown = cards.count(self.called_card)
        alone = shown == 2 or len(self.defense) == 1 and self.called_card not in self.players[seat].hand
        if self.is_revealed or not shown or (seat == self.host and not alone):
            return
        self.is_revealed = True
        await self.table.tell("partner.revealed", player=seat, is_1v3=alone, host_player=self.host)

    def table_score(self):
        return sum(self.scores[seat] for seat in self.attack)

    async def tell_scores(self):
        if self.is_revealed:
            await self.table.tell("score.total", total_attack_score=self.table_score())
        else:
            await self.table.tell("score.update", scores=self.scores)

    async def settle(self, last_winner):
        bottom = sum(map(rules.point_value, self.bottom)) if last_winner in self.attack else 0
        self.total = rules.calculate_total_score(self.table_score(), bottom, len(self.tricks[-1][0][1]))
        host_wins = self.total < ATTACKERS_WIN_AT
        await self.table.tell("show.bottom", bottom_cards=self.bottom)
        await self.table.tell("score.total", total_attack_score=self.total)
        await self.table.tell("round.winner", host_wins=host_wins)
        await self.table.rest(2)
        for seat in range(4):
            await self.table.tell_seat(seat, "round.result", is_winner=(seat in self.defense) == host_wins,
                                       is_1v3=len(self.defense) == 1, total_attack_score=self.total,
                                       num_user=self.table.people())
