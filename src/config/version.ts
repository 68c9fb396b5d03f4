import { version } from '../../package.json'

/** The installed version, as a browser tells it; the packaged app asks its engine. */
export const appVersion = { name: version, code: 578 }
