import type { AiProduct } from '@/utils/attribution'
import { appVersion } from './version'

/** The addresses of the platform's servers, and other values that differ between environments. */

interface Config {
  API: string
  appid: string
  url: string
  liveApi: string
  liveDomain: string
  parentCoachDomain: string
  /** The platform's own web sites. Only links to these may contain data about the user. */
  ownWebSites: string[]
  picUrl: string
  qiniuRegion: string
  qiniuStorageRegion: string
  /** The address for uploads to the object store, with `{bucket}` in place of the bucket's name. */
  ossUpload: string
  iosIsSandBox: number
  newActivityLink: string
  /** The dietary guidelines are on another organisation's web site. */
  dietGuidelineUrl: string
  WX_MINI_ORIGINAL_ID?: string
  WX_MINI_TYPE?: number
  WX_MINI_PAY_PATH?: string
  salt: string
  unifiedVersion: string
  appSchemes: string
  iosAppLinks: string
  /** On devices whose system's name contains this text, the screen may rotate. If it is empty, it never may. */
  freeRotationSystem: string
  /** The company that runs the app, for the about pages. */
  operator: { name: string; recordNumber: string; copyright: string }
  /** The companion AI product. Links to it contain the source of the visitor. */
  aiProduct: AiProduct
  /** The welcome text of the class programme. */
  programmeSlogan: string
  /** The only domain to which links to the programme's online meetings may lead. */
  meetingDomain: string
}

/** `type` is 0 for the released mini program, 1 for development, 2 for trial. */
const miniProgram = (type: number) => ({ WX_MINI_TYPE: type, WX_MINI_PAY_PATH: 'pages/cashierDesk/index' })
const environments = {
  dev: { qiniuRegion: 'z0', iosIsSandBox: 0, ...miniProgram(1) },
  pre: { qiniuRegion: 'z0', iosIsSandBox: 0, ...miniProgram(2) },
  prod: { qiniuRegion: 'z2', iosIsSandBox: 1, ...miniProgram(0) },
  testDev: { qiniuRegion: 'z0', iosIsSandBox: 0 },
}

type EnvironmentVariables = Record<string, string | undefined>

/**
 * `variables` come from the files in `env/`. If they don't name a server, it is expected at `appOrigin`, the address from
 * which the app was loaded.
 */
export function buildConfig(mode: string, variables: EnvironmentVariables, appOrigin: string): Config {
  const environment = mode in environments ? (mode as keyof typeof environments) : 'prod'
  /** Paths are appended to the address, so it doesn't end in a slash. */
  const getAddress = (key: string, defaultPath = '') =>
    (variables[`VITE_${key}`] || appOrigin + defaultPath).replace(/\/+$/, '')
  const config: Config = {
    ...environments[environment],
    salt: variables.VITE_SALT ?? '',
    unifiedVersion: variables.VITE_UNIFIED_VERSION || appVersion.name,
    appSchemes: 'korvexvlmr://',
    API: getAddress('API'),
    appid: variables.VITE_APPID ?? '',
    url: getAddress('URL'),
    liveApi: getAddress('LIVE_API', '/live-api'),
    liveDomain: getAddress('LIVE_DOMAIN', '/live-web'),
    parentCoachDomain: environment === 'testDev' ? '' : getAddress('PARENT_COACH_DOMAIN', '/parent-coach'),
    ownWebSites: (variables.VITE_OWN_WEB_SITES || getAddress('URL')).split(/\s*,\s*/),
    picUrl: getAddress('PIC_URL'),
    qiniuStorageRegion: getAddress('QINIU_STORAGE_REGION', '/upload/qiniu'),
    ossUpload: variables.VITE_OSS_UPLOAD || `${appOrigin}/upload/oss/{bucket}`,
    newActivityLink: getAddress('NEW_ACTIVITY_LINK', '/campaign'),
    dietGuidelineUrl: variables.VITE_DIET_GUIDELINE_URL || `${appOrigin}/diet-guideline`,
    iosAppLinks: `${getAddress('URL')}/pages/appDown/AppDown`,
    freeRotationSystem: variables.VITE_FREE_ROTATION_SYSTEM ?? '',
    programmeSlogan: variables.VITE_PROGRAMME_SLOGAN || '学会好好说话，把家开向幸福',
    meetingDomain: variables.VITE_MEETING_DOMAIN || 'meeting.tencent.com',
    operator: {
      name: variables.VITE_COMPANY_NAME || 'Velmora',
      recordNumber: variables.VITE_ICP_NUMBER || '备案中',
      copyright: variables.VITE_COPYRIGHT || 'Copyright © Velmora 版权所有',
    },
    aiProduct: {
      appId: variables.VITE_AI_MINI_APP_ID ?? '',
      originalId: variables.VITE_AI_MINI_ORIGINAL_ID ?? '',
      host: variables.VITE_AI_WEB_HOST ?? '',
    },
  }
  if (environment !== 'testDev') config.WX_MINI_ORIGINAL_ID = variables.VITE_WX_MINI_ORIGINAL_ID ?? ''
  const localGateway = variables.VITE_LOCAL_GATEWAY
  if (environment === 'dev' && localGateway) {
    const isOnThisComputer = /^http:\/\/(127\.0\.0\.1|localhost)(:\d+)?$/.test(localGateway)
    if (!isOnThisComputer) throw new Error('VITE_LOCAL_GATEWAY 必须为本机 HTTP 网关地址')
    config.API = localGateway
  }
  return Object.freeze(config)
}

export const config = buildConfig(import.meta.env.MODE, import.meta.env, location.origin)

/** The opening hours of customer service, for the contact dialogs. */
export const serviceInfo = { serviceTime: '服务时间：早9:00 - 晚21:00' }

/** Returns the address of a picture. Paths such as `/static/…` are on the platform's picture host; full addresses stay. */
export const picture = (path?: string | null) => (path?.startsWith('/') ? config.picUrl + path : (path ?? ''))
