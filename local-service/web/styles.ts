/** The program's colours and sizes, as far as these few pages need them. */
export const styles = `
:root {
  color-scheme: dark;
  --fg: #ececf1; --muted: #b0b0bd; --faint: #9696a3;
  --line: rgb(255 255 255 / 8%); --edge: rgb(255 255 255 / 16%);
  --field: rgb(255 255 255 / 4%); --hover: rgb(255 255 255 / 6%);
  --primary: #236cdf; --accent: #74adff; --bad: #f5837a; --good: #5fca8b;
}
* { box-sizing: border-box; margin: 0; }
body {
  background: #0a0a0f; color: var(--fg); text-autospace: normal;
  font: 14px/20px 'PingFang SC', 'Microsoft YaHei', 'Noto Sans CJK SC', system-ui, sans-serif;
}
main { width: 320px; max-width: 100%; margin: 0 auto; padding: max(32px, calc((100dvh - 560px) * 0.55)) 0 32px; }
main:has(.wide) { width: 720px; padding-inline: 24px; }
h1 { font-size: 48px; line-height: 1; font-weight: 600; letter-spacing: -0.02em; }
h2 { font-size: 16px; line-height: 24px; font-weight: 600; margin: 32px 0 8px; }
h1 + p { margin-top: 8px; color: var(--muted); }
p + p { margin-top: 8px; }
a { color: var(--accent); }
nav { display: flex; gap: 16px; margin: 32px 0 20px; border-bottom: 1px solid var(--line); }
nav a { height: 36px; line-height: 34px; margin-bottom: -1px; color: var(--muted); text-decoration: none; }
nav a[aria-current] { color: var(--fg); border-bottom: 2px solid var(--accent); }
form { display: grid; gap: 12px; }
form + form { margin-top: 8px; }
label { display: grid; gap: 4px; font-size: 12px; line-height: 16px; color: var(--muted); }
input, button, .button {
  height: 32px; width: 100%; padding: 0 10px; border: 1px solid var(--edge); border-radius: 6px;
  background: var(--field); color: var(--fg); font: inherit; font-size: 14px;
}
button, .button { cursor: pointer; display: grid; place-items: center; text-decoration: none; }
button:hover, .button:hover { background: var(--hover); }
.primary { border: 0; background: var(--primary); color: #fff; margin-top: 4px; }
.primary:hover { background: var(--primary); filter: brightness(1.1); }
:focus-visible { outline: 2px solid #9cc3f5; outline-offset: 1px; }
.or { display: flex; align-items: center; gap: 12px; margin: 14px 0; color: var(--faint); font-size: 12px; }
.or::before, .or::after { content: ''; flex: 1; height: 1px; background: var(--line); }
.bad, .good { padding: 8px 10px; border-radius: 6px; margin-bottom: 12px; }
.bad { color: var(--bad); background: rgb(245 131 122 / 12%); }
.good { color: var(--good); background: rgb(95 202 139 / 12%); }
.note, .foot { color: var(--faint); font-size: 12px; line-height: 16px; }
.foot { margin-top: 24px; }
table { width: 100%; border-collapse: collapse; margin-top: 12px; }
th, td { text-align: left; height: 36px; border-bottom: 1px solid var(--line); font-weight: 400; }
th { color: var(--muted); font-size: 12px; }
`;
