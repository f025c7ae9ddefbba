import { native } from '../native.ts';
import { guidBytes } from './known-folders.ts';

/** An object of the system, as its address. Its methods are called by their place in its table. */
export type ComObject = bigint;

const IN_THIS_PROCESS = 1;
const ONE_THREAD = 2;
const NO_OLD_DDE = 4;

export class SystemError extends Error {
  constructor(readonly code: number) {
    super(`系统错误 0x${(code >>> 0).toString(16).toUpperCase()}`);
  }
}

const check = (result: number): void => {
  if (result < 0) throw new SystemError(result);
};

export function startCom(): void {
  const start = native()
    .load('ole32.dll')
    .func('int32 __stdcall CoInitializeEx(void *none, uint32 how)');
  check(start(null, ONE_THREAD | NO_OLD_DDE));
}

export function create(kind: string, as: string): ComObject {
  const make = native()
    .load('ole32.dll')
    .func(
      'int32 __stdcall CoCreateInstance(const void *kind, void *outer, uint32 where, const void *as, _Out_ void **object)',
    );
  const object = [null as ComObject | null];
  check(make(guidBytes(kind), null, IN_THIS_PROCESS, guidBytes(as), object));
  return object[0] as ComObject;
}

/** Calls a method with values of the given types; a failure throws. */
export function call(
  object: ComObject,
  place: number,
  types: string[],
  ...values: unknown[]
): void {
  const koffi = native();
  const size = koffi.sizeof('void *');
  const method = koffi.decode(koffi.decode(object, 'void *'), place * size, 'void *');
  const type = koffi.proto('__stdcall', null, 'int32', ['void *', ...types.map(parameter)]);
  check(koffi.call(method, type, object, ...values));
}

/** `out` is a place for an object, `count` one for a number. */
function parameter(type: string) {
  const { out, pointer } = native();
  if (type === 'out') return out(pointer('void *'));
  return type === 'count' ? out(pointer('uint32')) : type;
}

/** Calls a method whose only answer is another object or a text. */
export function get(
  object: ComObject,
  place: number,
  types: string[] = [],
  ...values: unknown[]
): bigint {
  const answer = [null as bigint | null];
  call(object, place, [...types, 'out'], ...values, answer);
  return answer[0] as bigint;
}
