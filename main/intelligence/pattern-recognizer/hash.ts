/** Stored patterns are known again by this, with the user's decision: it must never change. */
export function hashString(key: string): string {
  let hash = 0;
  for (let at = 0; at < key.length; at += 1) hash = (hash * 31 + key.charCodeAt(at)) | 0;
  return Math.abs(hash).toString(36);
}
