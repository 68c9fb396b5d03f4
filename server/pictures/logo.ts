import { readFileSync } from 'node:fs'

/** The app's own mark. */
export const logo = () => readFileSync(new URL('../../src/app/assets/logo.svg', import.meta.url), 'utf8')
