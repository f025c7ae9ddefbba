/*
 * Lets the user enter shareholders and a format, has the service draw an equity chart and previews
 * the result with a download. The form values and the finished chart are separate: the request is
 * built from the form when it is submitted, while the preview reads only the chart that came back.
 * Editing the form therefore does not alter the chart on screen or the name of its file.
 */
import { Download } from 'lucide-react';
import { useState } from 'react';
import { downloadWithToast } from '#page/files/download.ts';
import { useKeptForm, useKeptMutation } from '#page/session/kept.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Chips } from '#page/ui/actions/Chips.tsx';
import { Form } from '#page/ui/fields/Form.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { FailureNotice } from '../../shared/FailureNotice.tsx';
import { Revealed } from '#page/ui/states/Revealed.tsx';
import { companyOf } from '../labels.ts';
import { generateEquityChart, type ChartFormat, type EquityChart } from './api.ts';
import { WorkAreaHeader, type WorkAreaProps } from './parts.tsx';
import { DEFAULT_EQUITY_SHAREHOLDERS, ShareholderRows } from './ShareholderRows.tsx';

/**
 * The as const keeps the values as the literals 'svg' and 'png' instead of any string.
 */
const FORMATS = [
  { value: 'svg', label: 'SVG' },
  { value: 'png', label: 'PNG' },
] as const;

export function EquityChartBuilder({ project, onBack }: WorkAreaProps) {
  // Form and mutation are both kept under this name, which holds the project id so that the
  // shareholders of one project do not turn up in another.
  const place = `ipo/${project.id}/equity`;
  const { values, field } = useKeptForm(place, {
    rows: DEFAULT_EQUITY_SHAREHOLDERS,
    fmt: 'svg' as ChartFormat,
  });
  const company = companyOf(project);
  // The rows are rebuilt field by field, so only name, ratio and type are sent. A ratio that was
  // left empty goes out as 0; one of 0.35 is passed on as it is.
  const generate = useKeptMutation(place, {
    mutationFn: () =>
      generateEquityChart(project.id, {
        company_name: company,
        fmt: values.fmt,
        shareholders: values.rows.map(({ name, ratio, type }) => ({
          name,
          ratio: ratio || 0,
          type,
        })),
      }),
    showsError: true,
  });
  return (
    <Panel width="reading">
      <WorkAreaHeader title="股权架构图" onBack={onBack} />
      <Form action="生成图表" busy={generate.isPending} onSubmit={() => generate.mutate()}>
        <ShareholderRows rows={values.rows} onChange={field('rows').onChange} />
        <p className="text-caption text-faint">
          持股比例合计应为 100%；图表通过 KIV Design Engine 生成矢量图
        </p>
        <Chips label="图片格式" options={FORMATS} {...field('fmt')} />
        <FailureNotice error={generate.error} />
      </Form>
      {generate.data && <Preview chart={generate.data} company={company} />}
    </Panel>
  );
}

/**
 * The chart is shown through an img element even when it is SVG: browsers run no scripts in an
 * image, and the names typed by the user become part of the drawing.
 */
function Preview({
  chart: { blob, format, url },
  company,
}: {
  chart: EquityChart;
  company: string;
}) {
  // Set once the browser cannot draw the image. The notice then takes its place, and the download
  // remains because it uses the blob and not the img.
  const [broken, setBroken] = useState(false);
  // The extension comes from the chart and not from the form, where another format may have been
  // picked since. The void marks the promise as deliberately not awaited.
  const downloadEquityChart = () => void downloadWithToast(blob, `${company}_equity.${format}`);
  return (
    <Revealed>
      <Section
        title="预览"
        aside={
          <Button
            size="small"
            icon={Download}
            onClick={downloadEquityChart}
          >{`下载 ${format.toUpperCase()}`}</Button>
        }
      >
        {broken ? (
          <Notice tone="warn">
            {format === 'svg' ? 'SVG 预览不可用，请点击下载' : 'PNG 预览不可用，请点击下载'}
          </Notice>
        ) : (
          <div className="paper overflow-hidden rounded-panel bg-window">
            <img
              src={url}
              alt="股权架构图"
              className="min-h-75 w-full object-contain"
              onError={() => setBroken(true)}
            />
          </div>
        )}
      </Section>
    </Revealed>
  );
}
