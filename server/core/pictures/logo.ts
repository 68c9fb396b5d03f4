import { readFileSync } from 'node:fs'
import { join } from 'node:path'

/** The app's own mark. */
export const logo = () => readFileSync(join(import.meta.dirname, '../../../src/assets/logo.svg'), 'utf8')
