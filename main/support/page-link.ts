import type { BridgeEvents } from '#bridge/index.ts';
import type { AppWindow } from '../platform/index.ts';

type Payload<Event extends keyof BridgeEvents> = BridgeEvents[Event] extends void
  ? []
  : [payload: BridgeEvents[Event]];

/** A component's hold on the window that its events go to. Without one, or once it is closed, they are dropped. */
export class PageLink {
  window: AppWindow | undefined;

  /** Handed out as the component's window setter. */
  readonly set = (window: AppWindow | undefined): void => {
    this.window = window;
  };

  /** For what the user must not miss: the page may still be loading. */
  sendWhenListening<Event extends keyof BridgeEvents>(
    event: Event,
    ...payload: Payload<Event>
  ): void {
    if (this.window && !this.window.closed) this.window.sendWhenListening(event, payload[0]);
  }

  send<Event extends keyof BridgeEvents>(event: Event, ...payload: Payload<Event>): void {
    if (this.window && !this.window.closed) this.window.send(event, payload[0]);
  }
}
