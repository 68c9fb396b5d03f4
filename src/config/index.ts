import type { AiProduct } from '@/utils/attribution'
import { appVersion } from './version'

/** Where the platform's services live, and the fixed values the app sends. Read-only once built. */

interface Config {
  API: string
  appid: string
  url: string
  liveApi: string
  liveDomain: string
  parentCoachDomain: string
  /** The platform's own web sites: only links to them say who the member is. */
  ownWebSites: string[]
  picUrl: string
  qiniuRegion: string
  qiniuStorageRegion: string
  /** Where the object store takes uploads; `{bucket}` stands for the name of the bucket. */
  ossUpload: string
  iosIsSandBox: number
  newActivityLink: string
  /** The outside site of the dietary guidelines. */
  dietGuidelineUrl: string
  WX_MINI_ORIGINAL_ID?: string
  WX_MINI_TYPE?: number
  WX_MINI_PAY_PATH?: string
  salt: string
  unifiedVersion: string
  appSchemes: string
  iosAppLinks: string
  /** Phones whose system's name contains this may turn the screen; empty for none. */
  freeRotationSystem: string
  /** Who runs the app, as its about pages have to say. */
  operator: { name: string; recordNumber: string; copyright: string }
  /** The companion AI product, whose links tell where their visitors come from. */
  aiProduct: AiProduct
  /** The class programme's line of welcome, and the only domain that its meetings' links may name. */
  programmeSlogan: string
  meetingDomain: string
}

const miniProgram = (type: number) => ({ WX_MINI_TYPE: type, WX_MINI_PAY_PATH: 'pages/cashierDesk/index' })
const environments = {
  dev: { qiniuRegion: 'z0', iosIsSandBox: 0, ...miniProgram(1) },
  pre: { qiniuRegion: 'z0', iosIsSandBox: 0, ...miniProgram(2) },
  prod: { qiniuRegion: 'z2', iosIsSandBox: 1, ...miniProgram(0) },
  testDev: { qiniuRegion: 'z0', iosIsSandBox: 0 },
}

type Values = Record<string, string | undefined>

/** `values` are the build's settings, `own` the address that the app came from: it stands in for what isn't set. */
export function buildConfig(mode: string, values: Values, own: string): Config {
  const name = mode in environments ? (mode as keyof typeof environments) : 'prod'
  /** A site, without a "/" at its end: the paths that follow begin with one. */
  const at = (key: string, path = '') => (values[`VITE_${key}`] || own + path).replace(/\/+$/, '')
  const config: Config = {
    ...environments[name],
    salt: values.VITE_SALT ?? '',
    unifiedVersion: values.VITE_UNIFIED_VERSION || appVersion.name,
    appSchemes: 'korvexvlmr://',
    API: at('API'),
    appid: values.VITE_APPID ?? '',
    url: at('URL'),
    liveApi: at('LIVE_API', '/live-api'),
    liveDomain: at('LIVE_DOMAIN', '/live-web'),
    parentCoachDomain: name === 'testDev' ? '' : at('PARENT_COACH_DOMAIN', '/parent-coach'),
    ownWebSites: (values.VITE_OWN_WEB_SITES || at('URL')).split(/\s*,\s*/),
    picUrl: at('PIC_URL'),
    qiniuStorageRegion: at('QINIU_STORAGE_REGION', '/upload/qiniu'),
    ossUpload: values.VITE_OSS_UPLOAD || `${own}/upload/oss/{bucket}`,
    newActivityLink: at('NEW_ACTIVITY_LINK', '/campaign'),
    dietGuidelineUrl: values.VITE_DIET_GUIDELINE_URL || `${own}/diet-guideline`,
    iosAppLinks: `${at('URL')}/pages/appDown/AppDown`,
    freeRotationSystem: values.VITE_FREE_ROTATION_SYSTEM ?? '',
    programmeSlogan: values.VITE_PROGRAMME_SLOGAN || '学会好好说话，把家开向幸福',
    meetingDomain: values.VITE_MEETING_DOMAIN || 'meeting.tencent.com',
    operator: {
      name: values.VITE_COMPANY_NAME || 'Velmora',
      recordNumber: values.VITE_ICP_NUMBER || '备案中',
      copyright: values.VITE_COPYRIGHT || 'Copyright © Velmora 版权所有',
    },
    aiProduct: {
      appId: values.VITE_AI_MINI_APP_ID ?? '',
      originalId: values.VITE_AI_MINI_ORIGINAL_ID ?? '',
      host: values.VITE_AI_WEB_HOST ?? '',
    },
  }
  if (name !== 'testDev') config.WX_MINI_ORIGINAL_ID = values.VITE_WX_MINI_ORIGINAL_ID ?? ''
  const gateway = values.VITE_LOCAL_GATEWAY
  if (name === 'dev' && gateway) {
    if (!/^http:\/\/(127\.0\.0\.1|localhost)(:\d+)?$/.test(gateway))
      throw new Error('VITE_LOCAL_GATEWAY 必须为本机 HTTP 网关地址')
    config.API = gateway
  }
  return Object.freeze(config)
}

export const config = buildConfig(import.meta.env.MODE, import.meta.env, location.origin)

/** Customer service hours, as the contact dialogs show them. */
export const serviceInfo = { serviceTime: '服务时间：早9:00 - 晚21:00' }

/** Picture addresses: the server sends whole ones, the app's own pictures are named by their path. */
export const picture = (path?: string | null) => (path?.startsWith('/') ? config.picUrl + path : (path ?? ''))
