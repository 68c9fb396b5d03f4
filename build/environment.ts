import { readdirSync } from 'node:fs'
import type { Plugin } from 'vite'

/** Matches `.env.prod`, but not `.env`, which all environments share, and not `.env.prod.local`. */
const SETTINGS_FILE = /^\.env\.\w+$/

/**
 * Stops a build whose environment has no settings in `env/`, such as `--mode prd` instead of `prod`. Vite would build
 * the app without settings, and nobody would notice.
 */
export function checkEnvironmentName(): Plugin {
  return {
    name: 'check-environment-name',
    config(_, { command, mode }) {
      const environments = readdirSync('env')
        .filter((file) => SETTINGS_FILE.test(file))
        .map((file) => file.slice('.env.'.length))
      if (command === 'serve' || environments.includes(mode)) return
      console.error(`There is no environment "${mode}". env/ has the settings of ${environments.join(', ')}.`)
      process.exit(1)
    },
  }
}

/** Without these settings, the app starts, but users can't pay, upload pictures or open some pages. */
const REQUIRED_SETTINGS = [
  'VITE_SALT',
  'VITE_API',
  'VITE_URL',
  'VITE_PIC_URL',
  'VITE_LIVE_API',
  'VITE_LIVE_DOMAIN',
  'VITE_PARENT_COACH_DOMAIN',
  'VITE_NEW_ACTIVITY_LINK',
  'VITE_QINIU_STORAGE_REGION',
  'VITE_OSS_UPLOAD',
  'VITE_WX_MINI_ORIGINAL_ID',
  'VITE_WECOM_SCHEMA',
  'VITE_WECOM_APPID',
  'VITE_WECOM_AGENTID',
  'VITE_AI_MINI_APP_ID',
  'VITE_AI_MINI_ORIGINAL_ID',
  'VITE_AI_WEB_HOST',
  'VITE_DIET_GUIDELINE_URL',
  'VITE_ICP_NUMBER',
]

/** The start of the default `VITE_SALT` in `env/.env`. Only the mock server accepts this default. */
const MOCK_SALT = 'mockserversalt'

/**
 * Lists missing settings at the end of a build. They don't stop the build, because the app works with the mock server
 * without them.
 */
export function reportMissingSettings(): Plugin {
  let message = ''
  return {
    name: 'report-missing-settings',
    apply: 'build',
    configResolved({ env, mode }) {
      const isMissing = (name: string) => !env[name] || (name === 'VITE_SALT' && env[name].startsWith(MOCK_SALT))
      const missing = REQUIRED_SETTINGS.filter(isMissing)
      if (missing.length > 0) message = `Not set in env/ for "${mode}": ${missing.join(', ')}`
    },
    closeBundle() {
      if (message) this.environment.logger.info(message)
    },
  }
}
