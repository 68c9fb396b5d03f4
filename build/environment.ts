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

/** Where one of these is missing, only members would find out: when they pay, or send a picture. */
const NEEDED = `
  SALT API URL PIC_URL LIVE_API LIVE_DOMAIN PARENT_COACH_DOMAIN NEW_ACTIVITY_LINK QINIU_STORAGE_REGION OSS_UPLOAD
  WX_MINI_ORIGINAL_ID WECOM_SCHEMA WECOM_APPID WECOM_AGENTID AI_MINI_APP_ID AI_MINI_ORIGINAL_ID AI_WEB_HOST
  DIET_GUIDELINE_URL ICP_NUMBER
`
  .trim()
  .split(/\s+/)
  .map((name) => `VITE_${name}`)
const STAND_IN = /^standin/

/** Names what isn't set at the end of a build, which works without on a laptop. */
export function missingSettings(): Plugin {
  let words = ''
  return {
    name: 'missing-settings',
    apply: 'build',
    configResolved({ env, mode }) {
      const missing = NEEDED.filter((name) => !env[name] || STAND_IN.test(env[name]))
      if (missing.length) words = `Not set in env/ for "${mode}": ${missing.join(', ')}`
    },
    closeBundle() {
      if (words) this.environment.logger.info(words)
    },
  }
}
