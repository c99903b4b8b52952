"""A tape that can run in a circle, a room, and the level at which everything leaves the house."""
import subprocess

import numpy as np
from scipy.signal import butter, fftconvolve, lfilter, sosfilt

RATE = 44100
PEAK = 0.82


def seconds(time):
    return np.arange(round(time * RATE)) / RATE


def band(signal, low=None, high=None, order=2):
    if low:
        signal = sosfilt(butter(order, low, "high", fs=RATE, output="sos"), signal)
    if high:
        signal = sosfilt(butter(order, high, "low", fs=RATE, output="sos"), signal)
    return signal


def room(length=2.4, seed=7):
    """The answer of a soft wooden room: a short gap, then stereo noise that dies away, the treble first."""
    rng = np.random.default_rng(seed)
    t = seconds(length)
    sides = []
    for _ in range(2):
        noise = rng.standard_normal(len(t))
        tail = band(noise, 180, 1800) * np.exp(-t * 5.2 / length) + 0.5 * band(noise, 1800, 6500) * np.exp(-t * 11 / length)
        tail *= np.minimum(1, t / 0.018)
        sides.append(np.concatenate([np.zeros(round(0.012 * RATE)), tail]))
    answer = np.array(sides)
    return answer / np.sqrt((answer ** 2).sum(axis=1, keepdims=True))


class Tape:
    """Stereo, of a fixed length. On a loop, whatever rings past the end is heard again at the start."""

    def __init__(self, length, loop):
        self.loop = loop
        self.size = round(length * RATE)
        self.dry = np.zeros((2, self.size))
        self.send = np.zeros((2, self.size))

    def add(self, signal, at, gain=1.0, pan=0.0, wet=0.3):
        angle = (pan + 1) * np.pi / 4
        stereo = gain * np.array([np.cos(angle) * signal, np.sin(angle) * signal])
        start, done = round(at * RATE), 0
        while done < len(signal):
            place = (start + done) % self.size if self.loop else start + done
            count = min(len(signal) - done, self.size - place)
            if count <= 0:
                break
            piece = stereo[:, done:done + count]
            self.dry[:, place:place + count] += piece
            self.send[:, place:place + count] += wet * piece
            done += count

    def mixed(self, answer):
        if self.loop:
            spectrum = np.fft.rfft(answer, self.size) * np.fft.rfft(self.send)
            return self.dry + np.fft.irfft(spectrum, self.size)
        ringing = np.array([fftconvolve(side, back)[:self.size] for side, back in zip(self.send, answer)])
        fade = np.clip((self.size - np.arange(self.size)) / (0.4 * self.size), 0, 1)
        return (self.dry + ringing) * np.sin(fade * np.pi / 2) ** 2


def loudness_blocks(audio):
    """Power in windows of 0.4 s as the ear weighs it."""
    heard = lfilter([1.53512485958697, -2.69169618940638, 1.19839281085285], [1, -1.69065929318241, 0.73248077421585], audio)
    heard = lfilter([1, -2, 1], [1, -1.99004745483398, 0.99007225036621], heard)
    window = round(0.4 * RATE)
    power = np.cumsum(np.pad((heard ** 2).sum(axis=0), (1, window)))
    return (power[window:] - power[:-window])[::window // 4] / window


def level(power):
    return -0.691 + 10 * np.log10(power + 1e-12)


def loudness(audio, short):
    """In LUFS: the loudest moment of a short sound, the mean of a long one without its pauses."""
    blocks = loudness_blocks(audio)
    if short:
        return level(blocks.max())
    blocks = blocks[level(blocks) > -70]
    return level(blocks[level(blocks) > level(blocks.mean()) - 10].mean())


def save(audio, path, target, short, quality):
    """Bring to the target loudness and write as Ogg Vorbis."""
    audio = audio * 10 ** ((target - loudness(audio, short)) / 20)
    peak = np.abs(audio).max()
    if peak > PEAK:
        knee = 0.6
        over = np.abs(audio) > knee
        audio[over] = np.sign(audio[over]) * (knee + (PEAK - knee) * np.tanh((np.abs(audio[over]) - knee) / (PEAK - knee)))
    path.parent.mkdir(parents=True, exist_ok=True)
    subprocess.run(["ffmpeg", "-v", "error", "-y", "-f", "f32le", "-ar", str(RATE), "-ac", "2", "-i", "-",
                    "-c:a", "libvorbis", "-q:a", str(quality), "-fflags", "+bitexact", "-flags:a", "+bitexact",
                    "-serial_offset", "1", str(path)],
                   input=audio.T.astype("<f4").tobytes(), check=True)
    print(f"{path.name}: {audio.shape[1] / RATE:.1f} s, {loudness(audio, short):.1f} LUFS, peak {np.abs(audio).max():.2f}")
