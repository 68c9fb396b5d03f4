import { ensureInstalled } from './install.mjs'
import './listApis.mjs'

ensureInstalled()
const { register } = await import('tsx/esm/api')
register()
await import('../server/dev.ts')
