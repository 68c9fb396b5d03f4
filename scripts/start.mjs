// `npm start`: runs the app and the mock server.
import { ensureInstalled } from './install.mjs'
import './listApis.mjs' // Generates the types with which editors check the mock server.

ensureInstalled()
// The mock server is written in TypeScript. These packages may have been installed only now, so they can't be imported
// above.
const { register } = await import('tsx/esm/api')
register()
await import('../server/dev.ts')
