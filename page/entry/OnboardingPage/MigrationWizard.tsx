import { StillToCome } from '#page/app/StillToCome.tsx';

export const MigrationWizard = () => <StillToCome name="数据迁移" />;
