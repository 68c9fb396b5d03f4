import type { Plugin } from 'vite'

/** The libraries that get no hint. Most of their functions never run, so compiling them all would take longer. */
const LARGE_LIBRARY = /node_modules\/(hls\.js|zxing-wasm)\//

/** Browsers that know this comment compile the whole file while it loads, in a background thread. */
const COMPILE_HINT = '//# allFunctionsCalledOnLoad'

/**
 * Lets browsers compile the app's code early. By default, they compile each function when it first runs, which delays
 * the response to a tap.
 */
export function compileHints(): Plugin {
  return {
    name: 'compile-hints',
    generateBundle: {
      // The hint has to be the first line of the file. So this runs after all plugins that add lines of their own.
      order: 'post',
      handler(_, bundle) {
        for (const file of Object.values(bundle)) {
          if (file.type !== 'chunk') continue
          const isLargeLibrary = file.moduleIds.some((id) => LARGE_LIBRARY.test(id))
          if (!isLargeLibrary) file.code = `${COMPILE_HINT}\n${file.code}`
        }
      },
    },
  }
}
