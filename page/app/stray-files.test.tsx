/*
 * Sends made-up drag events to two places, one inside a drop area and one beside it, and checks
 * whether the window's listener turned them away. The listener acts after the area, as the events
 * bubble up to the window.
 */
import { expect, test, vi } from 'vitest';
import { mount } from '#page/testing/mount.tsx';
import { FileDropArea } from '#page/ui/fields/FileDropArea.tsx';
import { ignoreStrayFiles } from './stray-files.ts';

test('only a file that nobody takes is turned away', async () => {
  ignoreStrayFiles();
  const take = vi.fn();
  await mount(
    <>
      <p>旁边</p>
      <FileDropArea text="松开" onFiles={take}>
        <b>里面</b>
      </FileDropArea>
    </>,
  );
  const dragOver = (place: string, type: string) => {
    const dataTransfer = { types: [type], files: [], dropEffect: 'copy' };
    // Must be cancelable, or preventDefault would leave defaultPrevented false. A plain Event has
    // no dataTransfer, so one is assigned to it.
    const event = new Event('dragover', { bubbles: true, cancelable: true });
    document.querySelector(place)!.dispatchEvent(Object.assign(event, { dataTransfer }));
    return [event.defaultPrevented, dataTransfer.dropEffect];
  };
  expect(dragOver('p', 'Files')).toEqual([true, 'none']);
  // The area has prevented the default itself, so its drop effect stays untouched.
  expect(dragOver('b', 'Files')).toEqual([true, 'copy']);
  expect(dragOver('p', 'text/plain')).toEqual([false, 'copy']);
});
