/*
 * Shows either the menu of services or the one that is open. The open service's id is the only
 * state: a card sets it, the back link clears it, and `NEEQ_SERVICES` supplies the heading and the
 * view that go with it. The id is held through `useKept`, not in the component's own state.
 */
import { ChevronRight } from 'lucide-react';
import { useKept } from '#page/session/kept.ts';
import { CardButton } from '#page/ui/actions/CardButton.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { NEEQ_SERVICES } from './services.ts';

/**
 * Joined by a plain space and a no-break space: HTML would fold two plain spaces into one, while
 * this pair keeps the wider gap and still lets the line wrap.
 */
const KNOWLEDGE = [
  ['· 基础层/创新层挂牌条件', '· 北交所四套财务标准'],
  ['· 定向增发税务', '· 股权激励递延纳税', '· 年报信披义务'],
  ['· 分红个税', '· 专精特新认定加成', '· 转板通道'],
].map((items) => items.join(' \u{A0}'));

/** Five services for companies that are quoted on the 新三板 or heading for the Beijing Stock Exchange. */
export function NeeqServicesPanel() {
  const [openedId, setOpened] = useKept('neeq/service', '');
  // An id that no service has finds nothing, and the menu shows. A service that is renamed thus
  // leads back to the menu instead of failing.
  const opened = NEEQ_SERVICES.find(({ id }) => id === openedId);

  // Both branches return a `Panel` in the same place. The key makes React mount a new one when a
  // service opens or closes, rather than reuse the other's.
  if (opened) {
    return (
      <Panel key={opened.id} width="reading">
        <PageHeader
          title={opened.heading}
          back={{ label: '← 全部服务', onClick: () => setOpened('') }}
        />
        <opened.View />
      </Panel>
    );
  }
  return (
    <Panel width="reading">
      <PageHeader title="新三板财税服务" note="挂牌评估 · 创新层 · 北交所转板 · 年报 · 税务咨询" />
      <div className="grid grid-cols-2 gap-4">
        {NEEQ_SERVICES.map((service) => (
          <CardButton
            key={service.id}
            label={service.title}
            icon={<service.icon aria-hidden className={service.colour} />}
            aside={<ChevronRight aria-hidden className="mt-0.5 text-faint" />}
            onClick={() => setOpened(service.id)}
          >
            <span className="text-caption text-muted">{service.description}</span>
          </CardButton>
        ))}
      </div>
      <Section title="知识库覆盖（2026 年版）">
        {KNOWLEDGE.map((line) => (
          <p key={line} className="text-muted">
            {line}
          </p>
        ))}
      </Section>
    </Panel>
  );
}
