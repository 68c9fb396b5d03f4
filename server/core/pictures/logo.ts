import { readFileSync } from 'node:fs'
import { join } from 'node:path'

/** The logo of the app. */
export const readLogo = () => readFileSync(join(import.meta.dirname, '../../../src/assets/logo.svg'), 'utf8')
