import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vite'
import { rpx } from './build/rpx.ts'

export default defineConfig({
  base: './',
  envDir: 'env',
  plugins: [vue()],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  css: { postcss: { plugins: [rpx()] } },
  build: { target: ['chrome92', 'safari15.4'], assetsInlineLimit: 2048, chunkSizeWarningLimit: 700 },
})
