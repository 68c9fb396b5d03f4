import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vite'
import { chunks } from './build/chunks.ts'
import { compileHints } from './build/compileHints.ts'
import { checkEnvironmentName, reportMissingSettings } from './build/environment.ts'
import { pageTables } from './build/pages.ts'
import { rpx } from './build/rpx.ts'
import { stylesInCode } from './build/styles.ts'

export default defineConfig({
  base: './',
  envDir: 'env',
  plugins: [vue(), pageTables(), stylesInCode(), compileHints(), checkEnvironmentName(), reportMissingSettings()],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  css: { postcss: { plugins: [rpx()] } },
  // Neither the app nor Vant uses Vue's Options API, so the build can leave it out.
  define: { __VUE_OPTIONS_API__: 'false' },
  // Vite prepares all libraries when the server starts. It can't find them by itself, because the pages are imported by a
  // generated module. If Vite found a library later, it would reload the app.
  optimizeDeps: { entries: ['src/**/*.{ts,vue}'] },
  // `npm test` builds the app into .cache. The development server must not reload because of these files.
  server: { watch: { ignored: ['**/.cache/**'] } },
  build: {
    target: ['chrome92', 'safari15.4', 'ios15.4'],
    assetsInlineLimit: 2048,
    // The polyfill would be in the first file that the app loads. Without it, browsers that don't know `modulepreload`
    // preload the chunks of a page as plain scripts.
    modulePreload: { polyfill: false },
    chunkSizeWarningLimit: 700,
    rolldownOptions: {
      // Converts class fields to plain assignments. An exact conversion would add a helper function to the app's first file.
      transform: { assumptions: { setPublicClassFields: true } },
      // Importing one of these modules has no effect by itself. So the build can leave out those that `composables/index.ts`
      // exports but the home tab doesn't use.
      treeshake: { moduleSideEffects: [{ test: /\/src\/(composables|utils)\//, sideEffects: false }] },
      output: { codeSplitting: { groups: chunks } },
    },
  },
})
