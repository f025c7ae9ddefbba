export type SignInMode = 'login' | 'register';

interface Problems {
  email?: string;
  password?: string;
}

/** The same shape that a browser asks of an e-mail field. */
const ADDRESS = /^[\w.!#$%&'*+/=?^`{|}~-]+@[a-z\d-]+(\.[a-z\d-]+)*$/i;

const SHORTEST_PASSWORD = 6;

/** What keeps the form from being sent, in words for its fields; both texts come trimmed. */
export function findProblems(mode: SignInMode, email: string, password: string): Problems {
  const problems: Problems = {};
  if (!email) problems.email = '请填写邮箱';
  else if (!ADDRESS.test(email)) problems.email = '邮箱格式不正确，应类似 name@example.com';
  if (!password) problems.password = '请填写密码';
  else if (mode === 'register' && password.length < SHORTEST_PASSWORD) {
    problems.password = `密码至少需要 ${SHORTEST_PASSWORD} 位`;
  }
  return problems;
}
