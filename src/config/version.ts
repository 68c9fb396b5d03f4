/** The installed version, as a browser tells it; the packaged app asks its engine. */
export const appVersion = { name: '4.4.478', code: 578 }
