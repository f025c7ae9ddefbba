/**
 * What can't stand in a message as it is. Bytes become `{ [BYTES]: base64 }`; large bytes travel beside the
 * message, which only names them, and so do very long texts and large values as a whole on their way to the page. No record of the program's own
 * begins its keys with such a character.
 */
export const BYTES = '\u0000bytes';
export const BYTES_AT = '\u0000bytes-at';
export const TEXT_AT = '\u0000text-at';
export const JSON_AT = '\u0000json-at';

export const LARGE_BYTES = 65_536;
export const LARGE_TEXT = 500_000;
export const LARGE_JSON = 100_000;
