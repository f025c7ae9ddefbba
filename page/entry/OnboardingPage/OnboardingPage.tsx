import { StillToCome } from '#page/app/StillToCome.tsx';

export const OnboardingPage = () => <StillToCome name="欢迎" />;
