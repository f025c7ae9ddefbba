import tailwindcss from '@tailwindcss/vite';
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';

export default defineConfig({
  root: import.meta.dirname,
  base: './',
  plugins: [react(), tailwindcss()],
  build: {
    outDir: '../dist/page',
    emptyOutDir: true,
    target: 'chrome140',
    chunkSizeWarningLimit: 700,
    assetsInlineLimit: 0,
  },
  server: { host: 'localhost', port: 5173, strictPort: true },
});
