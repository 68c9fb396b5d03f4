import type { Plugin } from 'vite'

/** Few of their functions ever run. */
const LARGE_LIBRARY = /node_modules\/(hls\.js|zxing-wasm)\//

/** Lets the engine compile a file on a spare core while it arrives, and not function by function in the middle of a tap. */
export function compileHints(): Plugin {
  return {
    name: 'compile-hints',
    generateBundle: {
      // The hint counts only as the very first line, and the bundler adds lines of its own.
      order: 'post',
      handler(_, bundle) {
        for (const file of Object.values(bundle))
          if (file.type === 'chunk' && !file.moduleIds.some((id) => LARGE_LIBRARY.test(id)))
            file.code = `//# allFunctionsCalledOnLoad\n${file.code}`
      },
    },
  }
}
