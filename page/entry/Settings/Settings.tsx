import { StillToCome } from '#page/app/StillToCome.tsx';

export const Settings = () => <StillToCome name="设置" />;
