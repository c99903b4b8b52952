import ctypes

import pytest

from OrvikCode.services import keyward

chain = keyward.ios_kc


@pytest.fixture(autouse=True)
def nothing_is_left_behind():
    for account in ("access", "refresh", "local_player_data_json"):
        chain.delete(account)
    yield
    assert keyward._cf.objects_alive() == 0


def fail_next(status):
    keyward._sec.fail_next(ctypes.c_int32(status))


def test_tokens_come_back():
    manager = keyward.Keyward("")
    assert manager.access_token is None
    manager.save_tokens("a1", "r1")
    manager.save_tokens("密钥", "")
    again = keyward.Keyward("")
    assert (again.access_token, again.refresh_token) == ("密钥", "")
    again.clear_tokens()
    assert keyward.Keyward("").refresh_token is None
    assert chain.exists("access") is False


def test_failures_are_logged_and_answered(log):
    manager = keyward.Keyward("")
    fail_next(-34018)
    assert manager._save_ios("a", "r") is False
    assert log == [("ERROR", "[iOS Keychain] set(access) failed: OSStatus(-34018)")]
    assert chain.get("refresh") == "r"

    fail_next(-50)
    assert chain.clear_all_known(["refresh", "access"]) is False
    fail_next(-50)
    assert chain.get("refresh") is None

    strict = keyward.IOSKeychain(raise_on_error=True)
    fail_next(-25300)
    with pytest.raises(keyward.KeychainError, match=r"^set\(x\) failed with errSecItemNotFound$") as error:
        strict.set("x", "y")
    assert (error.value.operation, error.value.status) == ("set(x)", -25300)


def test_an_object_that_could_not_be_made_never_reaches_the_keychain(monkeypatch):
    chain.set("access", "a")
    monkeypatch.setattr(keyward, "_cfstr", lambda text: None)
    with pytest.raises(ValueError):
        chain.delete("access")
    monkeypatch.undo()
    assert chain.get("access") == "a"


def test_documents_live_in_the_keychain(tmp_path):
    manager, path = keyward.Keyward(""), tmp_path / "new" / "records"
    assert manager.get_device_encryption_key() is None
    assert manager.save_encrypted_local_json({"名": 1}, str(path)) is True
    assert path.read_bytes() == b"\x01"
    assert chain.get("local_player_data_json") == r'{"\u540d":1}'
    assert manager.load_encrypted_local_json(path) == {"名": 1}
    fail_next(-50)
    assert manager.save_encrypted_local_json({}, path) is False

    path.write_bytes(b"")
    assert manager.load_encrypted_local_json(path, []) == []


def test_wrong_types_are_refused():
    for call in (lambda: chain.set("a", None), lambda: chain.get(None), lambda: keyward._status_name("0"),
                 lambda: keyward._sec_const(1)):
        with pytest.raises(TypeError):
            call()
