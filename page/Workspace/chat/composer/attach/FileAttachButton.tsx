/*
 * Lets the user pick several documents at once and hands them to `attach`, which checks ending,
 * size and number whatever the picker let through.
 */
import { Paperclip } from 'lucide-react';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { chooseFiles } from '#page/ui/fields/choose-files.ts';
import { attach, DOCUMENT_ACCEPT_TYPES } from './attachments.ts';

export const FileAttachButton = () => (
  <IconButton
    icon={Paperclip}
    label="附件"
    tip="上传文件（发票 PDF、图片等，最大 20MB）"
    onClick={() => void chooseFiles({ accept: DOCUMENT_ACCEPT_TYPES, multiple: true }).then(attach)}
  />
);
