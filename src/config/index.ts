import type { VlmrAiSettings } from '@/utils/vlmrAi'
import { appVersion } from './version'

/** The settings of the environment for which the app was built, such as the addresses of the platform's servers. */
interface Config {
  /** The platform's server, see `src/apis`. */
  API: string
  /** The platform's website. Links that users share lead there. */
  url: string
  /** The platform's own websites. Only links to these may contain data about the user. */
  ownWebSites: string[]
  /** The host of pictures and uploaded files. */
  picUrl: string
  /** The server and the website for live broadcasts. */
  liveApi: string
  liveDomain: string
  /** The website on which parents' coaches manage their sales orders. */
  parentCoachDomain: string
  /** The website for campaigns, such as prize draws. */
  newActivityLink: string
  /** The dietary guidelines, on another organization's website. */
  dietGuidelineUrl: string
  /** The only domain to which links to the programme's online meetings may lead. */
  meetingDomain: string
  /** The address for uploads to the object store, with `{bucket}` in place of the bucket's name. */
  ossUpload: string
  /** The object store for older uploads. */
  qiniuRegion: string
  qiniuStorageRegion: string

  /**
   * Sent to the server with receipts from Apple. In spite of its name, it is 1 in the released
   * app and 0 in the test environments.
   */
  iosIsSandBox: number
  /** The app's id on WeChat's website. */
  appid: string
  /**
   * The mini program in WeChat with which users pay. `WX_MINI_TYPE` is its version: 0 released, 1 development, 2 trial.
   */
  WX_MINI_ORIGINAL_ID?: string
  WX_MINI_TYPE?: number
  WX_MINI_PAY_PATH?: string
  vlmrAi: VlmrAiSettings

  /** A secret that is part of each request's signature. */
  salt: string
  /** The version of the app that the server sees. */
  unifiedVersion: string
  /** The URL scheme by which other apps open this one. */
  appSchemes: string
  /** The page from which the app can be downloaded. */
  iosAppLinks: string
  /** On devices whose system's name contains this string, the screen may rotate. If it is empty, it never may. */
  freeRotationSystem: string
  /** The company that runs the app, for the about pages. */
  operator: { name: string; recordNumber: string; copyright: string }
  /** The welcome text of the class programme. */
  programmeSlogan: string
}

const CASHIER_PATH = 'pages/cashierDesk/index'
const environments = {
  dev: { qiniuRegion: 'z0', iosIsSandBox: 0, WX_MINI_TYPE: 1, WX_MINI_PAY_PATH: CASHIER_PATH },
  pre: { qiniuRegion: 'z0', iosIsSandBox: 0, WX_MINI_TYPE: 2, WX_MINI_PAY_PATH: CASHIER_PATH },
  prod: { qiniuRegion: 'z2', iosIsSandBox: 1, WX_MINI_TYPE: 0, WX_MINI_PAY_PATH: CASHIER_PATH },
  /** The server for developers has neither the payments in WeChat nor the sales orders. */
  testDev: { qiniuRegion: 'z0', iosIsSandBox: 0 },
}

type EnvironmentVariables = Record<string, string | undefined>

/**
 * `variables` come from the files in `env/`. If they don't name a server, it is expected at `appOrigin`, the
 * address from which the app was loaded.
 */
export function buildConfig(mode: string, variables: EnvironmentVariables, appOrigin: string): Config {
  const environment = mode in environments ? (mode as keyof typeof environments) : 'prod'
  const isTestDev = environment === 'testDev'
  /** Without a slash at the end, because paths are appended to the address. */
  const getAddress = (key: string, defaultPath = '') =>
    (variables[`VITE_${key}`] || appOrigin + defaultPath).replace(/\/+$/, '')
  const url = getAddress('URL')

  return Object.freeze({
    ...environments[environment],
    API: (environment === 'dev' && getLocalGateway(variables)) || getAddress('API'),
    url,
    ownWebSites: (variables.VITE_OWN_WEB_SITES || url).split(/\s*,\s*/),
    picUrl: getAddress('PIC_URL'),
    liveApi: getAddress('LIVE_API', '/live-api'),
    liveDomain: getAddress('LIVE_DOMAIN', '/live-web'),
    parentCoachDomain: isTestDev ? '' : getAddress('PARENT_COACH_DOMAIN', '/parent-coach'),
    newActivityLink: getAddress('NEW_ACTIVITY_LINK', '/campaign'),
    dietGuidelineUrl: variables.VITE_DIET_GUIDELINE_URL || `${appOrigin}/diet-guideline`,
    meetingDomain: variables.VITE_MEETING_DOMAIN || 'meeting.tencent.com',
    ossUpload: variables.VITE_OSS_UPLOAD || `${appOrigin}/upload/oss/{bucket}`,
    qiniuStorageRegion: getAddress('QINIU_STORAGE_REGION', '/upload/qiniu'),
    appid: variables.VITE_APPID ?? '',
    ...(!isTestDev && { WX_MINI_ORIGINAL_ID: variables.VITE_WX_MINI_ORIGINAL_ID ?? '' }),
    vlmrAi: {
      appId: variables.VITE_AI_MINI_APP_ID ?? '',
      originalId: variables.VITE_AI_MINI_ORIGINAL_ID ?? '',
      host: variables.VITE_AI_WEB_HOST ?? '',
    },
    salt: variables.VITE_SALT ?? '',
    unifiedVersion: variables.VITE_UNIFIED_VERSION || appVersion.name,
    appSchemes: 'korvexvlmr://',
    iosAppLinks: `${url}/pages/appDown/AppDown`,
    freeRotationSystem: variables.VITE_FREE_ROTATION_SYSTEM ?? '',
    operator: {
      name: variables.VITE_COMPANY_NAME || 'Velmora',
      recordNumber: variables.VITE_ICP_NUMBER || '备案中',
      copyright: variables.VITE_COPYRIGHT || 'Copyright © Velmora 版权所有',
    },
    programmeSlogan: variables.VITE_PROGRAMME_SLOGAN || '学会好好说话，把家开向幸福',
  })
}

/** A developer can run the server on their own computer. Any other address stops the app. */
function getLocalGateway({ VITE_LOCAL_GATEWAY: localGateway }: EnvironmentVariables): string | undefined {
  if (!localGateway) return undefined
  const isOnThisComputer = /^http:\/\/(127\.0\.0\.1|localhost)(:\d+)?$/.test(localGateway)
  if (!isOnThisComputer) throw new Error('VITE_LOCAL_GATEWAY 必须为本机 HTTP 网关地址')
  return localGateway
}

export const config = buildConfig(import.meta.env.MODE, import.meta.env, location.origin)

/** The opening hours of customer service, for the contact dialogs. */
export const serviceInfo = { serviceTime: '服务时间：早9:00 - 晚21:00' }

/**
 * Returns the address of a picture. Paths such as `/static/…` are on the platform's picture host; full addresses stay.
 */
export const getPictureUrl = (path?: string | null) => (path?.startsWith('/') ? config.picUrl + path : (path ?? ''))
