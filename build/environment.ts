import { readdirSync } from 'node:fs'
import type { Plugin } from 'vite'

/** After a slip in the environment's name the app would be built without its settings, and nobody would notice. */
export function knownEnvironment(): Plugin {
  return {
    name: 'known-environment',
    config(_, { command, mode }) {
      const known = readdirSync('env').flatMap((file) => /^\.env\.(\w+)$/.exec(file)?.[1] ?? [])
      if (command === 'serve' || known.includes(mode)) return
      console.error(`There is no environment "${mode}"; env/ has the settings of ${known.join(', ')}.`)
      process.exit(1)
    },
  }
}
