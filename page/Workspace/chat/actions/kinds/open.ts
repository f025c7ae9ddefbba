/*
 * Opens an app, a web address, a mail draft or a file through bridge.localApp. The action word
 * picks a reader, which checks and normalises the target into one AppLaunchRequest. Effects, level
 * and the launch itself all work from that request, so what the user is told matches what is
 * opened.
 */
import { mailDraft } from '#bridge/rules/mail-draft.ts';
import {
  DOCUMENT_TYPES,
  isViewer,
  MACRO_TYPES,
  typeOfFile,
} from '#bridge/records/document-types.ts';
import type { AppLaunchRequest } from '#bridge/records/local-app.ts';
import { API_BASE } from '#page/service/address.ts';
import { fileNameOf, mailAddress } from '#page/ui/format/index.ts';
import { succeeded } from './define/call.ts';
import type { Effect } from './define/effects.ts';
import { kind } from './define/kind.ts';
import { required, type Params } from './define/params.ts';
import { isWebAddress } from '../../links/app-link.ts';
import { place, quoted } from './define/quoted.ts';

const READERS: Record<
  AppLaunchRequest['action'],
  (target: string, params: Params) => AppLaunchRequest
> = {
  open_app: (target) => ({ action: 'open_app', target }),
  open_url(target) {
    // The check comes before new URL, and the normalised href is what is kept, shown and opened.
    if (!isWebAddress(target)) throw new Error('仅支持 http/https URL');
    return { action: 'open_url', target: new URL(target).href };
  },
  // Only the draft's address goes into the request; effectOf parses it once more to list the
  // recipients.
  mailto: (target) => ({
    action: 'mailto',
    target: required(mailDraft(target), '无效的邮件地址').address,
  }),
  open_file(target, { text, texts }) {
    const withApp = text('withApp');
    // Any other program is passed over: the system knows which one shows the file.
    if (!withApp || !isViewer(withApp)) return { action: 'open_file', target };
    // args are read only together with an accepted viewer; a plain open_file carries none.
    return { action: 'open_file', target, withApp, args: texts('args') };
  },
};
/**
 * Own properties only, so a word such as "toString" is rejected rather than found on the
 * prototype.
 */
const isWay = (word: string): word is keyof typeof READERS => Object.hasOwn(READERS, word);

function effectOf({ action, target, withApp, args = [] }: AppLaunchRequest): Effect {
  const object = quoted(target);
  if (action === 'open_url') return { kind: 'browse', object: place(target) };
  if (action === 'mailto') {
    const { recipients = [] } = mailDraft(target) ?? {};
    return {
      kind: 'mail',
      object: `给 ${recipients.map((one) => quoted(mailAddress(one))).join('、')}`,
    };
  }
  if (action === 'open_app') return { kind: 'start', object };
  if (withApp)
    return {
      kind: 'start',
      object: [withApp, target, ...args]
        .map(String)
        .map((one) => quoted(one))
        .join(' '),
    };
  // A known document type counts as opening. So does a name with neither dot nor colon, such as
  // "reports". Whatever else, for example a name with an ending in neither set, counts as a
  // launch.
  const type = typeOfFile(target);
  // Without an ending it is a folder, or the back end asks.
  const shows =
    DOCUMENT_TYPES.has(type) || MACRO_TYPES.has(type) || !/[.:]/.test(fileNameOf(target));
  return { kind: shows ? 'open' : 'launch', object, file: target };
}

/** A document that runs nothing, or a page of our own service. Any other address could carry the user's data away. */
function isHarmless({ action, target, withApp }: AppLaunchRequest): boolean {
  // Origins are compared whole, so another scheme, host or port is enough to raise the level to 2.
  if (action === 'open_url') return new URL(target).origin === new URL(API_BASE).origin;
  // MACRO_TYPES isn't consulted here: a file whose type is only in that set is described as
  // opened, yet still gets level 2.
  return action === 'open_file' && !withApp && DOCUMENT_TYPES.has(typeOfFile(target));
}

export const app_open = kind({
  level: 1,
  icon: '🚀',
  name: '打开',
  parse({ target, params }) {
    const way = params.text('action') ?? 'open_app';
    if (!isWay(way)) throw new Error(`未知操作: ${way}`);
    // The target given on the action goes first; an empty one falls back to the parameter, and
    // then to ''.
    return READERS[way](target || (params.text('target') ?? ''), params);
  },
  effects: (request) => [effectOf(request)],
  levelOf: (request) => (isHarmless(request) ? 1 : 2),
  async perform(request, { bridge }) {
    await succeeded(bridge.localApp.open(request));
    return { opened: request.target };
  },
  lines: ({ opened }) => [`已打开：${opened}`],
  card: undefined,
});
