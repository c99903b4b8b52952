import base64
import json
from pathlib import Path

import pytest

from fakes import java_security
from OrvikCode.services import keyward

storage = keyward.android_storage


@pytest.fixture(autouse=True)
def empty():
    java_security.keys.clear()
    for file in (storage.token_file, storage.secrets_file):
        Path(file).unlink(missing_ok=True)


def plaintext(file):
    blob = json.loads(Path(file).read_text())
    cipher = java_security.Cipher()
    cipher.init(2, java_security.keys[storage.KEY_ALIAS],
                java_security.GCMParameterSpec(128, base64.b64decode(blob["iv"])))
    return cipher.doFinal(base64.b64decode(blob["ciphertext"])).decode()


def test_tokens_come_back_and_are_never_in_the_clear():
    keyward.Keyward("").save_tokens("first", "r1")
    keyward.Keyward("").save_tokens("access-é", "r2")
    again = keyward.Keyward("")
    assert (again.access_token, again.refresh_token) == ("access-é", "r2")
    assert "access" not in Path(storage.token_file).read_text()
    assert plaintext(storage.token_file) == r'{"access":"access-\u00e9","refresh":"r2"}'
    assert Path(storage.token_file).stat().st_mode & 0o777 == 0o600

    again.clear_tokens()
    assert keyward.Keyward("").access_token is None
    assert storage.KEY_ALIAS in java_security.keys


@pytest.mark.parametrize("content, entry", [
    ("[1]", ("ERROR", "load_token_android failed")),
    ("{", ("ERROR", "load_token_android failed")),
    ('{"iv": "", "ciphertext": "AA=="}', ("WARNING", "Token file missing iv/ciphertext")),
    ('{"iv": "AAAA", "ciphertext": "AAAA"}', ("ERROR", "load_token_android failed")),
])
def test_a_damaged_token_file_signs_out_and_says_so(content, entry, log):
    Path(storage.token_file).write_text(content)
    assert storage.load_token_android() is None
    assert log[-1] == entry


def test_a_file_under_a_deleted_key_is_lost_until_it_is_written_again():
    storage.save_token_android("a")
    assert storage.delete_keystore_key_android() is True
    assert storage.load_token_android() is None
    storage.save_token_android("b")
    assert storage.load_token_android() == {"access": "b", "refresh": None}


def test_the_device_key_is_a_secret_that_stays():
    manager = keyward.Keyward("")
    key = manager.get_device_encryption_key()
    assert len(key) == 44 and len(base64.urlsafe_b64decode(key)) == 32
    assert manager.get_device_encryption_key() == key
    assert manager.reset_device_encryption_key() is True
    assert manager.get_device_encryption_key() != key

    storage.set_secret_android("other", "")
    assert storage.get_secret_android("other") == ""
    assert storage.delete_secret_android("nobody") is True
    storage.encrypt_json_to_file({"number": 7}, storage.secrets_file)
    assert storage.get_secret_android("number") is None


def test_documents(tmp_path, log):
    manager, path = keyward.Keyward(""), tmp_path / "new" / "records"
    assert manager.save_encrypted_local_json({"名": [1, None]}, path) is True
    assert manager.load_encrypted_local_json(path) == {"名": [1, None]}
    assert manager.load_encrypted_local_json(tmp_path / "none", {"a": 1}) is None

    before = path.read_bytes()
    assert manager.save_encrypted_local_json({"a": object()}, path) is False
    assert path.read_bytes() == before
    assert log[-1] == ("ERROR", f"encrypt_json_to_file failed: {path}")


def test_values_of_the_wrong_type_are_refused_unseen(tmp_path):
    for call in (lambda: storage.save_token_android(None), lambda: storage.set_secret_android("a", b"secret"),
                 lambda: storage.encrypt_json_to_file({}, tmp_path)):
        with pytest.raises(TypeError) as error:
            call()
        assert "secret" not in str(error.value)
