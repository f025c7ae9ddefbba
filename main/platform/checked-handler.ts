import type { BackEndSide } from '#bridge/contract.ts';
import type { ValueOf } from '../support/values/checked.ts';

declare const accepts: unique symbol;

/** A handler behind a check of each of its channel's arguments. Only `withArgs` and `noArgs` make one. */
export type CheckedHandler<Args, Result> = ((...args: unknown[]) => Result) & {
  readonly [accepts]: (args: Args) => void;
};

/** What a list of checks lets pass. */
export type Accepted<Checks> = {
  [At in keyof Checks]: ValueOf<Checks[At]>;
};

/** What was left out arrives as null; the handler gets undefined, as it would from a call in this process. */
export type Passed<Args> = {
  [At in keyof Args]: unknown extends Args[At] ? Args[At] : Exclude<Args[At], null>;
};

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
