import { Scale } from 'lucide-react';
import { useState } from 'react';
import { Button } from '../actions/Button.tsx';
import { SignTile } from '../data/SignTile.tsx';
import { TextField } from '../fields/TextField.tsx';
import { Section } from '../layout/Section.tsx';
import { UnreadRow } from '../layout/UnreadRow.tsx';
import { Dialog } from '../overlays/Dialog.tsx';
import { askToConfirm } from '../overlays/ask-to-confirm.tsx';
import { FormDialog } from '../overlays/FormDialog.tsx';
import { Popover } from '../overlays/Popover.tsx';
import { ToastItem } from '../overlays/toasts/ToastItem.tsx';
import { Tooltip } from '../overlays/Tooltip.tsx';
import { addToast } from '../overlays/toasts/toasts.ts';

const deleteProject = async () => {
  const yes = await askToConfirm({
    title: '确定删除该项目？',
    text: '此操作不可撤销。',
    points: ['3 家子公司的报表', '12 条抵销分录'],
    action: '删除项目',
    danger: true,
  });
  addToast(yes ? '项目已删除' : '没有删除', yes ? 'success' : 'info');
};

export function Overlays() {
  const [open, setOpen] = useState(false);
  const [name, setName] = useState('沈一航');
  const [telling, setTelling] = useState(false);
  const [read, setRead] = useState(false);
  const close = () => setOpen(false);

  return (
    <>
      <Section title="打开">
        <div className="flex flex-wrap items-center gap-2">
          <Button onClick={() => setOpen(true)}>表单对话框</Button>
          <Button onClick={() => setTelling(true)}>对话框</Button>
          <Button look="danger" onClick={() => void deleteProject()}>
            删除项目
          </Button>
          <Popover label="通知中心" button={<Button>弹出面板</Button>}>
            <p className="px-4 py-3 font-strong">通知中心</p>
            <ul>
              <UnreadRow read={read} onRead={() => setRead(true)}>
                合同审查等待审批
              </UnreadRow>
              <UnreadRow read onRead={() => setRead(true)}>
                月度记账已完成
              </UnreadRow>
            </ul>
          </Popover>
          <Tooltip text="切换行业方案">
            <Button>悬停提示</Button>
          </Tooltip>
          <Button onClick={() => addToast('发送失败，请重试', 'error')}>通知</Button>
        </div>
      </Section>
      <Section title="通知">
        <div className="flex flex-wrap items-start gap-2">
          <ToastItem toast={{ type: 'info', message: '正在同步 ERP 订单' }} onClose={close} />
          <ToastItem
            toast={{ type: 'success', message: 'PDF 已保存：结算单_沐屿护肤_2026-12.pdf' }}
            onClose={close}
          />
          <ToastItem toast={{ type: 'error', message: '发送失败，请重试' }} onClose={close} />
        </div>
      </Section>
      {telling && (
        <Dialog
          title="律所智能运营方案"
          text="合同审查、案件分析与诉讼费用计算"
          width="narrow"
          badge={
            <SignTile colour="#3366cc" size="large">
              <Scale aria-hidden />
            </SignTile>
          }
          actions={
            <Button look="primary" onClick={() => setTelling(false)}>
              开始使用
            </Button>
          }
          onClose={() => setTelling(false)}
        />
      )}
      {open && (
        <FormDialog
          title="角色与权限"
          text="更改后立即生效"
          action="保存角色"
          disabled={!name.trim()}
          error={name.trim() ? undefined : '请填写用户名称'}
          onSubmit={close}
          onClose={close}
        >
          <TextField label="用户名称" value={name} onChange={setName} />
        </FormDialog>
      )}
    </>
  );
}
