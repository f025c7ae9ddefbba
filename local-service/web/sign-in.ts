import type { Account, Accounts, Tokens } from '../core/account.ts';
import { HttpError, textOf } from '../http/routes.ts';
import { namedAccounts } from '../core/named-accounts.ts';
import { html, page } from './html.ts';

const wordmark = html`<h1>KIV</h1>
  <p>AI 专业服务 · 智能派遣</p>`;

type Mode = 'login' | 'register';
const TITLES: Record<Mode, string> = { login: '登录', register: '注册' };

interface Filled {
  email?: string;
  ref?: string;
  /** What the program gave along, to know its own sign-in by. */
  state?: string;
  refusal?: string;
}

export function signInPage(mode: Mode, { email = '', ref = '', state = '', refusal }: Filled = {}) {
  const title = TITLES[mode];
  const tab = (id: Mode) =>
    html`<a href="/user/${id}" ${id === mode && html`aria-current="page"`}>${TITLES[id]}</a>`;
  return page(
    title,
    html`${wordmark}
      <nav aria-label="登录或注册">${tab('login')}${tab('register')}</nav>
      ${refusal && html`<p class="bad" role="alert">${refusal}</p>`}
      <form method="post" action="/user/${mode}">
        <input type="hidden" name="ref" value="${ref}" />
        <input type="hidden" name="state" value="${state}" />
        ${mode === 'register' && html`<label>用户名（可选）<input name="username" autocomplete="nickname" /></label>`}
        <label
          >邮箱<input
            name="email"
            type="email"
            required
            autofocus
            autocomplete="email"
            value="${email}"
        /></label>
        <label
          >密码<input
            name="password"
            type="password"
            required
            minlength="6"
            autocomplete="${mode === 'login' ? 'current' : 'new'}-password"
        /></label>
        <button class="primary">${title}并返回 Kiv Zidever</button>
      </form>
      ${mode === 'login' && html`<p class="foot"><a href="/user/forgot-password">忘记密码？</a></p>`}`,
  );
}

/** Stands for the sign-in with an account of another house, which this service can't reach. */
export function accountChoicePage(state: string) {
  const accounts = Object.entries(namedAccounts).filter(([, account]) => !account?.refusal);
  return page(
    '选择账号',
    html`${wordmark}
      <h2>选择一个演示账号</h2>
      <p class="note">本机服务不连接 Google。选一个账号，效果和授权成功一样。</p>
      <div style="margin-top:16px">
        ${accounts.map(
          ([email, account]) =>
            html`<form method="post" action="/user/login">
              <input type="hidden" name="email" value="${email}" /><input
                type="hidden"
                name="password"
                value="demonstration"
              />
              <input type="hidden" name="state" value="${state}" />
              <button>${account?.name} · ${email}</button>
            </form>`,
        )}
      </div>
      <p class="or">或</p>
      <a class="button" href="/user/login?${`${new URLSearchParams({ state })}`}"
        >使用邮箱和密码</a
      >`,
  );
}

export function forgottenPage(sentTo?: string) {
  return page(
    '重设密码',
    html`${wordmark}
      <h2>重设密码</h2>
      ${sentTo && html`<p class="good" role="status">演示服务不发送邮件。${sentTo} 现在就可以用任意六位以上的密码登录。</p>`}
      <form method="post" action="/user/forgot-password">
        <label
          >邮箱<input
            name="email"
            type="email"
            required
            autofocus
            autocomplete="email"
            value="${sentTo}"
        /></label>
        <button class="primary">发送重设邮件</button>
      </form>
      <p class="foot"><a href="/user/login">返回登录</a></p>`,
  );
}

/** Signs in and hands the tokens to the program through its own kind of link. */
export function enter(accounts: Accounts, mode: Mode, form: Record<string, unknown>) {
  const [email, password] = [textOf(form.email), textOf(form.password)];
  const carried = { ref: textOf(form.ref), state: textOf(form.state) };
  try {
    const account =
      mode === 'login'
        ? accounts.signIn(email, password)
        : accounts.signUp(email, password, textOf(form.username));
    if (account) return returnPage(account, carried);
    return signInPage('login', {
      email,
      ...carried,
      refusal: '注册成功，请先查收确认邮件再登录。',
    });
  } catch (error) {
    if (!(error instanceof HttpError)) throw error;
    return signInPage(mode, { email, ...carried, refusal: error.detail });
  }
}

function returnPage(account: Account & Tokens, { ref, state }: { ref: string; state: string }) {
  const query = new URLSearchParams({
    token: account.access_token,
    refresh_token: account.refresh_token,
    email: account.email,
    name: account.name,
    ...(ref && { ref }),
    ...(state && { state }),
  });
  const link = `kiv-zidever://auth?${query}`;
  return page(
    '已登录',
    html`${wordmark}
      <h2>已登录</h2>
      <p>${account.name}，正在返回 Kiv Zidever。浏览器询问时，请选择打开。</p>
      <p style="margin-top:16px"><a class="button primary" href="${link}">打开 Kiv Zidever</a></p>`,
    html`<meta http-equiv="refresh" content="0;url=${link}" />`,
  );
}
