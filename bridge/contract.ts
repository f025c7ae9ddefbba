/** What crosses the bridge between page and back end: named calls, one-way messages and events. */

// oxlint-disable-next-line typescript/no-explicit-any -- any function will do; the rows narrow it
export type AnyFunction = (...args: any[]) => unknown;

/** The page asks, the back end answers. `Member` is the member's shape, `Received` what reaches the handler. */
export interface Call<
  Channel extends string = string,
  Member extends AnyFunction = AnyFunction,
  Received extends AnyFunction = AnyFunction,
> {
  readonly kind: 'call';
  readonly channel: Channel;
  /** Where the member's arguments are not simply passed on. */
  readonly pack?: (...args: Parameters<Member>) => unknown[];
  readonly shape?: { member: Member; received: Received };
}

/** The page says something and gets no answer. */
export interface OneWay<
  Channel extends string = string,
  Member extends AnyFunction = AnyFunction,
  Received extends AnyFunction = AnyFunction,
> {
  readonly kind: 'oneWay';
  readonly channel: Channel;
  readonly pack?: (...args: Parameters<Member>) => unknown[];
  readonly shape?: { member: Member; received: Received };
}

/** The back end tells the page; `Payload` is void where it says nothing more than that it happened. */
export interface BridgeEvent<Channel extends string = string, Payload = unknown> {
  readonly kind: 'event';
  readonly channel: Channel;
  readonly payload?: Payload;
}

export const call =
  <Channel extends string>(channel: Channel) =>
  <Shape extends AnyFunction>(): Call<Channel, Shape, Shape> => ({
    kind: 'call',
    channel,
  });

export const oneWay =
  <Channel extends string>(channel: Channel) =>
  <Shape extends AnyFunction>(): OneWay<Channel, Shape, Shape> => ({
    kind: 'oneWay',
    channel,
  });

export const event =
  <Channel extends string>(channel: Channel) =>
  <Payload>(): BridgeEvent<Channel, Payload> => ({ kind: 'event', channel });

/** For a member that hands its arguments over in another form. */
export const packed = <
  Row extends Call | OneWay,
  Member extends unknown[],
  Received extends unknown[],
>(
  row: Row,
  pack: (...args: Member) => Received,
) =>
  ({ ...row, pack }) as unknown as Row extends Call<infer Channel, infer Shape>
    ? Call<
        Channel,
        (...args: Member) => ReturnType<Shape>,
        (...args: Received) => ReturnType<Shape>
      >
    : Row extends OneWay<infer Channel>
      ? OneWay<Channel, (...args: Member) => void, (...args: Received) => void>
      : never;

export type Leaf = Call | OneWay | BridgeEvent;
export type Rows = { readonly [member: string]: Leaf | Rows };

/** Every row of a table, however deep it lies. */
type RowsOf<Table> = Table extends { readonly kind: string; readonly channel: string }
  ? Table
  : RowsOf<Table[keyof Table]>;

type Listener<Payload> = [Payload] extends [void] ? () => void : (payload: Payload) => void;

/** The object that the page calls, derived from its rows. */
export type PageSide<Table> =
  Table extends Call<string, infer Member>
    ? (...args: Parameters<Member>) => Promise<Awaited<ReturnType<Member>>>
    : Table extends OneWay<string, infer Member>
      ? (...args: Parameters<Member>) => void
      : Table extends BridgeEvent<string, infer Payload>
        ? (listener: Listener<Payload>) => () => void
        : { readonly [Member in keyof Table]: PageSide<Table[Member]> };

type Answered<Row> = Extract<Row, Call | OneWay>;
type ChannelOf<Row> = Row extends { readonly channel: infer Channel extends string }
  ? Channel
  : never;

type Handler<Row> =
  Row extends Call<string, AnyFunction, infer Received>
    ? (
        ...args: Parameters<Received>
      ) => Awaited<ReturnType<Received>> | Promise<Awaited<ReturnType<Received>>>
    : Row extends OneWay<string, AnyFunction, infer Received>
      ? (...args: Parameters<Received>) => void | Promise<void>
      : never;

/** What the back end owes for a table: one handler for each channel that the page can call. */
export type BackEndSide<Table> = {
  [Row in Answered<RowsOf<Table>> as ChannelOf<Row>]: Handler<Row>;
};

/** The events of a table with their payloads. */
export type EventsOf<Table> = {
  [Row in Extract<RowsOf<Table>, BridgeEvent> as ChannelOf<Row>]: Row extends BridgeEvent<
    string,
    infer Payload
  >
    ? Payload
    : never;
};

/** The names of all channels that a table's handlers must answer. */
export type ChannelsOf<Table> = ChannelOf<Answered<RowsOf<Table>>>;

export const isRow = (entry: Leaf | Rows): entry is Leaf => typeof entry['kind'] === 'string';
