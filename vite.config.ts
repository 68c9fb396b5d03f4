import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vite'
import { pageTables } from './build/pages.ts'
import { rpx } from './build/rpx.ts'

/** What the first pages share comes in one file: many small ones cost a cheap phone more than their bytes. */
const common =
  /\/src\/(habits|store\/player|services\/(homeFeed|links|promotion|live\/address)|platform\/(miniProgram|runtime)|apis\/(endpoint|start|listening)|components\/(LoadFailed|RecordView|EmptyState))/

export default defineConfig({
  base: './',
  envDir: 'env',
  plugins: [vue(), pageTables()],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  css: { postcss: { plugins: [rpx()] } },
  // No component here or in the UI kit is written that way.
  define: { __VUE_OPTIONS_API__: 'false' },
  build: {
    target: ['chrome92', 'safari15.4'],
    assetsInlineLimit: 2048,
    chunkSizeWarningLimit: 700,
    rolldownOptions: { output: { codeSplitting: { groups: [{ name: 'common', test: common }] } } },
  },
})
