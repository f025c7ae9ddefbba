/*
 * Lays out a page with a header, a back button, a refresh button and the caller's charts below. It
 * holds no data: the caller passes the loading state and the notice, and reloads when `onRefresh`
 * is called.
 */
import { RefreshCw } from 'lucide-react';
import type { ReactNode } from 'react';
import { useNavigate } from 'react-router';
import { Button } from '#page/ui/actions/Button.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';

interface AnalysisScreenProps {
  title: string;
  subtitle: string;
  /** Says that the figures are not real ones. */
  sampleNotice: string | false;
  loading: boolean;
  onRefresh: () => void;
  children: ReactNode;
}

/** The frame of the staff's chart screens. */
export function AnalysisScreen(props: AnalysisScreenProps) {
  const { title, subtitle, sampleNotice, loading, onRefresh, children } = props;
  // Needs a router above it. The back button goes one entry back in the history, so it leads
  // wherever the user came from.
  const navigate = useNavigate();
  return (
    <main id="main-content" className="h-dvh">
      <Panel>
        <PageHeader
          title={title}
          back={{ label: '← 返回', onClick: () => void navigate(-1) }}
          note={
            <>
              {subtitle}
              <span className="text-warn">{sampleNotice}</span>
            </>
          }
        >
          <Button icon={RefreshCw} busy={loading} onClick={onRefresh}>
            刷新
          </Button>
        </PageHeader>
        {children}
      </Panel>
    </main>
  );
}
