/*
 * Registers system-wide shortcuts with Carbon and polls for their presses. A grab registers its
 * keys under a fresh number and stores the callback under it; a timer shared by all grabs takes
 * waiting presses from the event queue and runs the callback their number leads to. The function a
 * grab returns undoes it, and the last one stops the timer.
 */
import { native } from '../../os/native.ts';
import { bits, type Grab } from './keys.ts';

const modifierBits = { meta: 0x100, shift: 0x200, alt: 0x800, control: 0x1000 };

/** Keys are numbered by their place on the keyboard. */
const places = new Map(
  Array.from('asdfhgzxcv?bqweryt123465=97-80]ou[ip?lj', (key, place) => [key, place]),
);
// The string above ends with j at 38, and these keys follow after gaps, so their numbers are
// written out.
for (const [key, place] of [
  ['k', 40],
  ['n', 45],
  ['m', 46],
  ['space', 49],
] as const) {
  places.set(key, place);
}

/** Names in this old interface are four letters read as a number. */
const code = (name: string): number => Buffer.from(name).readUInt32BE();
const PRESSED = 5;

/**
 * By the number given at registration, not by key.
 */
const runs = new Map<number, () => void>();
let timer: NodeJS.Timeout | undefined;
/**
 * Only rises, so a late press of a shortcut already given back can't reach a newer one.
 */
let count = 0;

function library() {
  const koffi = native();
  const carbon = koffi.load('/System/Library/Frameworks/Carbon.framework/Carbon');
  const type = koffi.struct({ class: 'uint32', kind: 'uint32' });
  const id = koffi.struct({ signature: 'uint32', id: 'uint32' });
  return {
    target: carbon.func('void *GetEventDispatcherTarget()'),
    register: carbon.func('RegisterEventHotKey', 'int32', [
      'uint32',
      'uint32',
      id,
      'void *',
      'uint32',
      koffi.out(koffi.pointer('void *')),
    ]),
    unregister: carbon.func('int32 UnregisterEventHotKey(void *key)'),
    receive: carbon.func('ReceiveNextEvent', 'int32', [
      'ulong',
      koffi.pointer(type),
      'double',
      'bool',
      koffi.out(koffi.pointer('void *')),
    ]),
    parameter: carbon.func('GetEventParameter', 'int32', [
      'void *',
      'uint32',
      'uint32',
      'void *',
      'ulong',
      'void *',
      koffi.out(koffi.pointer(id)),
    ]),
    release: carbon.func('void ReleaseEvent(void *event)'),
  };
}
let carbon: ReturnType<typeof library> | undefined;

function read(): void {
  if (!carbon) return;
  const event = [null as bigint | null];
  const wanted = [{ class: code('keyb'), kind: PRESSED }];
  // A wait of 0 returns at once, and `true` takes the event out of the queue, so it has to be
  // released here.
  while (carbon.receive(1, wanted, 0, true, event) === 0) {
    const key = { id: 0 };
    // 8 is the size of the id structure, two numbers of 4 bytes.
    carbon.parameter(event[0], code('----'), code('hkid'), null, 8, null, key);
    carbon.release(event[0]);
    runs.get(key.id)?.();
  }
}

export const grabInMac: Grab = (keys, run) => {
  carbon ??= library();
  const { register, unregister, target } = carbon;
  const place = places.get(keys.key);
  count += 1;
  const id = { signature: code('kivz'), id: count };
  const key = [null as bigint | null];
  // Anything but 0 is a refusal; nothing has been stored yet, so nothing needs undoing.
  if (register(place, bits(keys, modifierBits), id, target(), 0, key) !== 0) return undefined;
  runs.set(id.id, run);
  timer ??= setInterval(read, 50).unref();
  return () => {
    unregister(key[0]);
    runs.delete(id.id);
    if (runs.size > 0) return;
    clearInterval(timer);
    timer = undefined;
  };
};
