import type { BridgeEvents } from '#bridge/index.ts';
import type { AppWindow } from '../platform/index.ts';

type Payload<Event extends keyof BridgeEvents> = BridgeEvents[Event] extends void
  ? []
  : [payload: BridgeEvents[Event]];

/** Where events go: a window's page. Without one, or once it is closed, they are dropped. */
export class PageLink {
  window: AppWindow | undefined;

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

/** The main window's page, for every component. Questions to the user belong to its window. */
export const mainPage = new PageLink();
