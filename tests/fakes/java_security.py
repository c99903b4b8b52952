"""The Android Keystore and its cipher, with real AES-GCM behind them."""
import os

from cryptography.hazmat.primitives.ciphers.aead import AESGCM

keys = {}


class KeyStore:
    @staticmethod
    def getInstance(provider):
        assert provider == "AndroidKeyStore"
        return KeyStore()

    def load(self, parameters):
        assert parameters is None
        self.containsAlias = keys.__contains__
        self.getKey = lambda alias, password: keys.get(alias)
        self.deleteEntry = keys.pop


class KeyProperties:
    PURPOSE_ENCRYPT, PURPOSE_DECRYPT = 1, 2
    KEY_ALGORITHM_AES, BLOCK_MODE_GCM, ENCRYPTION_PADDING_NONE = "AES", "GCM", "NoPadding"


class KeyGenParameterSpecBuilder:
    def __init__(self, alias, purposes):
        self.wanted = {"alias": alias, "purposes": purposes}

    def __getattr__(self, name):
        def put(value):
            self.wanted[name] = value
            return self

        return put

    def build(self):
        return self.wanted


class KeyGenerator:
    @staticmethod
    def getInstance(algorithm, provider):
        assert (algorithm, provider) == ("AES", "AndroidKeyStore")
        return KeyGenerator()

    def init(self, wanted):
        self.alias = wanted.pop("alias")
        assert wanted == {"purposes": 3, "setBlockModes": "GCM", "setEncryptionPaddings": "NoPadding",
                          "setRandomizedEncryptionRequired": True}

    def generateKey(self):
        keys[self.alias] = AESGCM.generate_key(256)


class GCMParameterSpec:
    def __init__(self, tag_bits, iv):
        assert tag_bits == 128
        self.iv = iv


class Cipher:
    ENCRYPT_MODE, DECRYPT_MODE = 1, 2

    @staticmethod
    def getInstance(transformation):
        assert transformation == "AES/GCM/NoPadding"
        return Cipher()

    def init(self, mode, key, parameters=None):
        assert (mode == self.DECRYPT_MODE) == (parameters is not None)
        self.iv = parameters.iv if parameters else os.urandom(12)
        aes = AESGCM(key)
        self.run = aes.decrypt if parameters else aes.encrypt

    def doFinal(self, data):
        return self.run(self.iv, data, None)

    def getIV(self):
        # As Java counts bytes
        return [byte - 256 if byte > 127 else byte for byte in self.iv]


classes = {
    "java.security.KeyStore": KeyStore,
    "javax.crypto.KeyGenerator": KeyGenerator,
    "javax.crypto.Cipher": Cipher,
    "javax.crypto.spec.GCMParameterSpec": GCMParameterSpec,
    "android.security.keystore.KeyProperties": KeyProperties,
    "android.security.keystore.KeyGenParameterSpec$Builder": KeyGenParameterSpecBuilder,
}
