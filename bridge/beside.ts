/**
 * What can't stand in a message as it is. Bytes become `{ [BYTES]: base64 }`; large bytes and very long texts travel
 * beside the message, which only names them. No record of the program's own begins its keys with such a character.
 */
export const BYTES = '\u0000bytes';
export const BYTES_AT = '\u0000bytes-at';
export const TEXT_AT = '\u0000text-at';

export const LARGE_BYTES = 65_536;
export const LARGE_TEXT = 500_000;
