/*
 * Puts the settings page together from its sections and decides which of them this user gets. The
 * stores supply the account and the solution, and the global bridge supplies access to the
 * machine; each section receives only the part of the bridge it works with. Account, data and
 * connections are drawn in any case, while the others depend on the bridge, the sign-in or the
 * role.
 */
import { useNavigate } from 'react-router';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { isStaff, useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { API_BASE } from '#page/service/client.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { TextLink } from '#page/ui/actions/TextLink.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { ConnectionsSection } from './ConnectionsSection.tsx';
import { DataSection } from './DataSection.tsx';
import { JobsSection } from './JobsSection.tsx';
import { MembersSection } from './MembersSection.tsx';
import { MemorySection } from './MemorySection.tsx';
import { PrivacySection } from './PrivacySection.tsx';
import { StaffSection } from './StaffSection.tsx';

/**
 * The order of the sections here is their order on the page. Since sections are mounted only when
 * their condition holds, a section can take its bridge or solution id as a plain required prop.
 */
export function Settings() {
  const navigate = useNavigate();
  const { token, user } = useAuthStore();
  const solutionId = useSolutionStore((state) => state.solutionId);
  // Undefined when the page runs without the desktop program around it, so everything that uses it
  // below is guarded.
  const bridge = globalThis.zideverBridge;

  return (
    <main id="main-content" className="h-dvh">
      <Panel width="reading">
        <div>
          <div className="-ml-2 mb-1">
            <Button
              look="quiet"
              size="small"
              aria-label="返回上一页"
              onClick={() => void navigate(-1)}
            >
              ← 返回
            </Button>
          </div>
          <PageHeader title="设置" note="账户与方案设置" />
        </div>
        <Section title="账户">
          <p className="mb-1 text-muted">
            在浏览器中登录或管理您的 KIV 账户，支持 Google 登录、找回密码等。
          </p>
          <TextLink alone href={`${API_BASE}/user/login?redirect=kiv-desktop://auth`}>
            在浏览器中登录 / 管理账户 →
          </TextLink>
        </Section>
        {bridge && solutionId && token && <MembersSection solutionId={solutionId} />}
        <DataSection />
        {bridge && <PrivacySection bridge={bridge} />}
        {bridge && <MemorySection memory={bridge.memory} />}
        {bridge && <JobsSection scheduler={bridge.scheduler} />}
        <ConnectionsSection />
        {isStaff(user?.role) && <StaffSection />}
      </Panel>
    </main>
  );
}
