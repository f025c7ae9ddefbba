import { StillToCome } from '#page/app/StillToCome.tsx';

export const AuthPage = () => <StillToCome name="登录" />;
