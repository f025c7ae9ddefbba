/*
 * Ties the two attachment channels to noteFiles and findFiles, with checks for numbers and lists
 * of texts on their arguments.
 */
import { readerRows } from '#bridge/readers.ts';
import { registerChannels, withArgs } from '../../platform/register.ts';
import { isNumber, isText, listOf } from '../../support/values/checked.ts';
import { findFiles, noteFiles } from './notes.ts';

export const setupAttachmentsIPC = () =>
  registerChannels(readerRows.attachments, {
    'attachments:note': withArgs([isNumber], noteFiles),
    'attachments:find': withArgs([isNumber, listOf(isText)], findFiles),
  });
