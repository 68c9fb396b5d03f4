import { version } from '../../package.json'

/** The version in a browser. The packaged app asks the phone, with `getAppVersion` in `src/platform/appVersion.ts`. */
export const appVersion = { name: version, code: 578 }
