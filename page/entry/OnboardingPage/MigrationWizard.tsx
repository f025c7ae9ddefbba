import { useNavigate } from 'react-router';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';

/** The back end takes over what the earlier programs left; here is only its title page. */
export function MigrationWizard() {
  const navigate = useNavigate();
  return (
    <main id="main-content" className="h-dvh">
      <Panel width="reading">
        <PageHeader
          title="数据迁移"
          note="从旧版 Agent 迁移数据向导"
          back={{ label: '← 返回', onClick: () => void navigate(-1) }}
        />
      </Panel>
    </main>
  );
}
