import type { BackEndSide } from '#bridge/contract.ts';
import type { Checks, ValueOf } from '../support/values/checked.ts';

declare const accepts: unique symbol;
declare const covers: unique symbol;

type Plain = string | number | boolean | Uint8Array | null | undefined;

/** The names of all fields, however deep: a check has to mention the optional ones too. */
type Outline<Shape> = string extends keyof Shape
  ? never
  : {
      readonly [Name in keyof Shape]-?: unknown extends Shape[Name]
        ? never
        : [Shape[Name]] extends [Plain]
          ? unknown
          : Outline<NonNullable<Shape[Name]>>;
    };

/** A handler behind a check of each of its channel's arguments. Only `withArgs` and `noArgs` make one. */
export type CheckedHandler<Args, Result> = ((...args: unknown[]) => Result) & {
  readonly [accepts]: (args: Args) => void;
  readonly [covers]: Outline<Args>;
};

/** What a list of checks lets pass. */
export type Accepted<Each> = { [At in keyof Each]: ValueOf<Each[At]> };

type WithoutNull<Value> = unknown extends Value ? Value : Exclude<Value, null>;

/**
 * What was left out arrives as null; the handler gets undefined, as it would from a call in this process. The condition
 * keeps the compiler from guessing the checks by the handler.
 */
export type Passed<Each> = Each extends Checks
  ? { [At in keyof Each]: WithoutNull<ValueOf<Each[At]>> }
  : never;

/** One that may be left out needs a check too, which lets undefined pass. */
type EachOf<Args, All = Required<Args>> = {
  [At in keyof All]: At extends keyof Args ? Args[At] : never;
};

/** What `registerChannels` takes for a table. */
export type CheckedHandlers<Table, Handlers = BackEndSide<Table>> = {
  [Channel in keyof Handlers]: Handlers[Channel] extends (...args: infer Args) => infer Result
    ? CheckedHandler<EachOf<Args>, Result>
    : never;
};
