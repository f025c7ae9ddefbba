import tailwindcss from '@tailwindcss/vite';
import react from '@vitejs/plugin-react';
import { defaultClientConditions, defineConfig } from 'vite';

/** Controls, icons and the way to the service: what most panels are made of. Large libraries come at their first use. */
const isCommon = (path: string): boolean =>
  /[\\/](page[\\/](ui|service|files)|lucide-react|@radix-ui|react-query)[\\/]/.test(path) &&
  !/drawings|markdown|csv/.test(path.slice(import.meta.dirname.length));

export default defineConfig({
  root: import.meta.dirname,
  base: './',
  plugins: [react(), tailwindcss()],
  // Texts are parsed in a worker too, which has no document.
  resolve: { conditions: ['worker', ...defaultClientConditions] },
  build: {
    outDir: '../dist/page',
    emptyOutDir: true,
    target: 'chrome140',
    chunkSizeWarningLimit: 700,
    assetsInlineLimit: 0,
    // Every file is a round trip through the back end, which costs more than reading a little unused code.
    rolldownOptions: {
      output: {
        codeSplitting: {
          groups: [
            { name: 'first', tags: ['$initial'] },
            { name: 'common', test: isCommon, minShareCount: 2 },
          ],
        },
      },
    },
  },
  server: { host: 'localhost', port: 5173, strictPort: true },
});
