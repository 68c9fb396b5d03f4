import { mergeConfig } from 'vite'
import { defineConfig } from 'vitest/config'
import app from './vite.config.ts'

export default mergeConfig(
  app,
  defineConfig({
    test: {
      pool: 'threads',
      include: ['tests/**/*.test.ts'],
      environment: 'happy-dom',
      setupFiles: ['tests/support/browser.ts'],
      mockReset: false,
      restoreMocks: true,
      unstubGlobals: true,
    },
  }),
)
