/** The system's store of secrets. Both throw while it can't be used. */
export interface KeyStore {
  read: (id: string) => Uint8Array | undefined;
  write: (id: string, key: Uint8Array) => void;
}
