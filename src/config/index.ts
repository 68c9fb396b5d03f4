/** The settings of the environment for which the app was built, such as the URLs of the platform's servers. */

import { normalizeBaseUrl } from '@/utils/origins'
import type { VlmrAiSettings } from '@/utils/vlmrAi'
import { appVersion } from './version'

/**
 * The settings of an environment. Most names are those of the previous app, even where they say little about the value.
 */
interface Config {
  /** URL of the platform's server, see `src/apis`. */
  API: string
  /** URL of the platform's website. Links that users share lead there. */
  url: string
  /** URLs of the platform's own websites. Only links to these may contain data about the user. */
  ownWebSites: string[]
  /** URL of the host of pictures and uploaded files. `getPictureUrl` adds a picture's path. */
  picUrl: string
  /** URL of the server for live broadcasts. */
  liveApi: string
  /** URL of the website for live broadcasts. */
  liveDomain: string
  /** URL of the website on which parents' coaches manage their sales orders. Empty if the environment has none. */
  parentCoachDomain: string
  /** URL of the website for campaigns, such as prize draws. */
  newActivityLink: string
  /** URL of the dietary guidelines, on another organization's website. */
  dietGuidelineUrl: string
  /** The only domain to which links to the programme's online meetings may lead. */
  meetingDomain: string
  /** URL for uploads to the object store, with `{bucket}` in place of the bucket's name. */
  ossUpload: string
  /** The region of the object store for older uploads, as a code such as `z0`. */
  qiniuRegion: string
  /** URL for uploads to that region. */
  qiniuStorageRegion: string

  /**
   * Sent to the server with receipts from Apple. In spite of its name, it is 1 in the released app and 0 in the test
   * environments.
   */
  iosIsSandBox: number
  /** The app's id on WeChat's website. */
  appid: string

  // The mini program in WeChat with which users pay. `testDev` has none, so these three are missing there.
  /** The id that WeChat has given to the mini program. */
  WX_MINI_ORIGINAL_ID?: string
  /** The version of the mini program: 0 released, 1 development, 2 trial. */
  WX_MINI_TYPE?: number
  /** The page on which users pay. */
  WX_MINI_PAY_PATH?: string

  /** The mini program and the website of Vlmr AI, another product of the platform. */
  vlmrAi: VlmrAiSettings

  /** Part of each request's signature. Anybody can read it in the published code, so never use it as a secret. */
  salt: string
  /** The app version that the server sees, and that the about pages show. */
  unifiedVersion: string
  /** The URL scheme by which other apps open this one. */
  appSchemes: string
  /** URL of the page from which the app can be downloaded. */
  iosAppLinks: string
  /** The screen may rotate if the name of the device's system contains this text. If it is empty, it never rotates. */
  freeRotationSystem: string
  /** The company that runs the app, for the about pages. */
  operator: { name: string; recordNumber: string; copyright: string }
  /** The welcome text of the class programme. */
  programmeSlogan: string
}

const CASHIER_PATH = 'pages/cashierDesk/index'

/**
 * `prod` is the released app, and the other environments are for tests. With `dev`, the server can run on the
 * developer's own computer.
 */
const SETTINGS_BY_ENVIRONMENT = {
  dev: { qiniuRegion: 'z0', iosIsSandBox: 0, WX_MINI_TYPE: 1, WX_MINI_PAY_PATH: CASHIER_PATH },
  pre: { qiniuRegion: 'z0', iosIsSandBox: 0, WX_MINI_TYPE: 2, WX_MINI_PAY_PATH: CASHIER_PATH },
  prod: { qiniuRegion: 'z2', iosIsSandBox: 1, WX_MINI_TYPE: 0, WX_MINI_PAY_PATH: CASHIER_PATH },
  testDev: { qiniuRegion: 'z0', iosIsSandBox: 0 },
}

type EnvironmentVariables = Record<string, string | undefined>

/**
 * Builds the settings of an environment, whose name is `mode`. Any other mode, such as that of the unit tests, gets the
 * settings of the released app. `variables` come from the files in `env/`. If they don't name a server, it is expected
 * at `appOrigin`, the URL from which the app was loaded.
 */
export function buildConfig(mode: string, variables: EnvironmentVariables, appOrigin: string): Config {
  const environment = mode in SETTINGS_BY_ENVIRONMENT ? (mode as keyof typeof SETTINGS_BY_ENVIRONMENT) : 'prod'
  /**
   * Returns the URL in the variable, or else `defaultPath` on the server from which the app was loaded. There is no
   * slash at the end, because paths are appended to the URL.
   */
  const getBaseUrl = (variable: string | undefined, defaultPath = '') =>
    normalizeBaseUrl(variable || appOrigin + defaultPath)

  const url = getBaseUrl(variables.VITE_URL)
  const localGateway = environment === 'dev' ? getLocalGateway(variables.VITE_LOCAL_GATEWAY) : undefined
  // The server of `testDev` has neither the payments in WeChat nor the website for sales orders.
  const isTestDev = environment === 'testDev'
  const paymentMiniProgram = isTestDev ? {} : { WX_MINI_ORIGINAL_ID: variables.VITE_WX_MINI_ORIGINAL_ID ?? '' }

  return Object.freeze({
    ...SETTINGS_BY_ENVIRONMENT[environment],
    ...paymentMiniProgram,
    API: localGateway ?? getBaseUrl(variables.VITE_API),
    url,
    ownWebSites: (variables.VITE_OWN_WEB_SITES || url).split(/\s*,\s*/),
    picUrl: getBaseUrl(variables.VITE_PIC_URL),
    liveApi: getBaseUrl(variables.VITE_LIVE_API, '/live-api'),
    liveDomain: getBaseUrl(variables.VITE_LIVE_DOMAIN, '/live-web'),
    parentCoachDomain: isTestDev ? '' : getBaseUrl(variables.VITE_PARENT_COACH_DOMAIN, '/parent-coach'),
    newActivityLink: getBaseUrl(variables.VITE_NEW_ACTIVITY_LINK, '/campaign'),
    qiniuStorageRegion: getBaseUrl(variables.VITE_QINIU_STORAGE_REGION, '/upload/qiniu'),
    // No path is appended to these two, so they stay as they are.
    dietGuidelineUrl: variables.VITE_DIET_GUIDELINE_URL || `${appOrigin}/diet-guideline`,
    ossUpload: variables.VITE_OSS_UPLOAD || `${appOrigin}/upload/oss/{bucket}`,
    meetingDomain: variables.VITE_MEETING_DOMAIN || 'meeting.tencent.com',
    appid: variables.VITE_APPID ?? '',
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

/**
 * Returns the URL of the server on the developer's own computer, if there is one. Throws if the URL leads anywhere
 * else, and the app then doesn't start.
 */
function getLocalGateway(localGateway: string | undefined): string | undefined {
  if (!localGateway) return undefined
  const isOnThisComputer = /^http:\/\/(127\.0\.0\.1|localhost)(:\d+)?$/.test(localGateway)
  if (!isOnThisComputer) throw new Error('VITE_LOCAL_GATEWAY 必须为本机 HTTP 网关地址')
  return localGateway
}

export const config = buildConfig(import.meta.env.MODE, import.meta.env, location.origin)

/** The opening hours of customer service, for the contact dialogs. */
export const serviceInfo = { serviceTime: '服务时间：早9:00 - 晚21:00' }

/** Adds the platform's picture host to a path such as `/static/…`. Complete URLs stay the same. */
export const getPictureUrl = (path?: string | null) => (path?.startsWith('/') ? config.picUrl + path : (path ?? ''))
