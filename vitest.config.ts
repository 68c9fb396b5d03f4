import { mergeConfig } from 'vite'
import { defineConfig } from 'vitest/config'
import app from './vite.config.ts'

const NO_STORAGE = '--no-experimental-webstorage'

export default mergeConfig(
  app,
  defineConfig({
    test: {
      pool: 'threads',
      // Node 25 and newer have a storage of their own, which would stand before the browser's.
      execArgv: [NO_STORAGE].filter((flag) => process.allowedNodeEnvironmentFlags.has(flag)),
      include: ['tests/**/*.test.ts'],
      environment: 'happy-dom',
      setupFiles: ['tests/support/vitestSetup.ts'],
      testTimeout: 30_000, // some start the whole app, which takes a small machine its time
      mockReset: false,
      restoreMocks: true,
      unstubGlobals: true,
    },
  }),
)
