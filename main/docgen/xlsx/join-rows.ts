import { createRequire } from 'node:module';

interface XmlStream {
  /** The element that is open. */
  tos: string | undefined;
  _xml: string[];
  openNode: (this: XmlStream, name: string, attributes?: object) => void;
  closeNode: (this: XmlStream) => void;
}

/** A sheet's row and an entry of the shared texts. Neither ever stands inside the other. */
const JOINED = new Set(['row', 'si']);

/**
 * The writer keeps every bracket and name of a sheet as a text of its own until the end: twenty million for a million
 * cells. Joining them row by row gives the same file in less time and memory.
 */
export function joinRowsEarly(): void {
  const { prototype } = createRequire(import.meta.url)('exceljs/lib/utils/xml-stream.js') as {
    prototype: XmlStream;
  };
  const { openNode, closeNode } = prototype;
  let start = 0;
  prototype.openNode = function (name, attributes) {
    if (JOINED.has(name)) start = this._xml.length;
    openNode.call(this, name, attributes);
  };
  prototype.closeNode = function () {
    const joined = JOINED.has(this.tos ?? '');
    closeNode.call(this);
    if (joined) this._xml.push(this._xml.splice(start).join(''));
  };
}
