import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vite'
import { chunks } from './build/chunks.ts'
import { compileHints } from './build/compileHints.ts'
import { knownEnvironment, missingSettings } from './build/environment.ts'
import { pageTables } from './build/pages.ts'
import { rpx } from './build/rpx.ts'
import { stylesInCode } from './build/styles.ts'

export default defineConfig({
  base: './',
  envDir: 'env',
  plugins: [vue(), pageTables(), stylesInCode(), compileHints(), knownEnvironment(), missingSettings()],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  css: { postcss: { plugins: [rpx()] } },
  // No component here or in the UI kit is written that way.
  define: { __VUE_OPTIONS_API__: 'false' },
  // Pages are found by a table that the scanner can't follow, and each library found later would reload the running app.
  optimizeDeps: { entries: ['src/**/*.{ts,vue}'] },
  // There the tests build an app of their own, at which an open page would load again.
  server: { watch: { ignored: ['**/.cache/**'] } },
  build: {
    target: ['chrome92', 'safari15.4', 'ios15.4'],
    assetsInlineLimit: 2048,
    chunkSizeWarningLimit: 700,
    rolldownOptions: {
      // Old browsers set the fields of a class by plain assignments. The exact replacement needs a helper in the shell.
      transform: { assumptions: { setPublicClassFields: true } },
      // These only say how things are done. Else one habit that the home tab needs would bring all others before it.
      treeshake: { moduleSideEffects: [{ test: /\/src\/(composables|utils)\//, sideEffects: false }] },
      output: { codeSplitting: { groups: chunks } },
    },
  },
})
