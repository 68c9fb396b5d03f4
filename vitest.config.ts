import { mergeConfig } from 'vite'
import { defineConfig } from 'vitest/config'
import viteConfig from './vite.config.ts'

/** Node 25 and newer have a `localStorage` of their own, which would replace the one of the simulated browser. */
const DISABLE_NODE_STORAGE = '--no-experimental-webstorage'
const isSupported = process.allowedNodeEnvironmentFlags.has(DISABLE_NODE_STORAGE)

export default mergeConfig(
  viteConfig,
  defineConfig({
    test: {
      pool: 'threads',
      execArgv: isSupported ? [DISABLE_NODE_STORAGE] : [],
      include: ['tests/**/*.test.ts'],
      environment: 'happy-dom',
      setupFiles: ['tests/support/vitestSetup.ts'],
      testTimeout: 30_000, // Some tests start the whole app, which takes long on a slow computer.
      mockReset: false,
      restoreMocks: true,
      unstubGlobals: true,
    },
  }),
)
