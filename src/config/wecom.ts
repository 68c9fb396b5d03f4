/** The app's registration with WeCom, which differs between environments. */
const {
  VITE_WECOM_SCHEMA: schema = '',
  VITE_WECOM_APPID: appid = '',
  VITE_WECOM_AGENTID: agentid = '',
} = import.meta.env as Record<string, string | undefined>

export const wecomApp = { schema, appid, agentid }
