/**
 * The query of a link into a live room. Several systems create such links, so most options have several names, and their
 * values several spellings.
 */
export type EntryOptions = Record<string, string | undefined>

/** All options, each with the other names that links use for it. */
const OPTION_ALIASES = {
  liveId: ['roomId'],
  entryTarget: ['target', 'mode'],
  sourceType: ['client'],
  isApp: ['app', 'inApp'],
  watchClient: ['watch_client'],
  scene: [],
  shareCode: ['share_code'],
  shareUserId: ['shareBy'],
  noticeCode: ['notice_code', 'assignmentCode', 'assignment_code'],
  noticeTicket: ['notice_ticket'],
  requirePhone: ['require_phone', 'phoneRequired', 'bindPhone'],
}
export type OptionName = keyof typeof OPTION_ALIASES

/**
 * Where the user comes from:
 * - `W`: a web page in WeChat or WeCom
 * - `H`: any other web page
 * - `A`: the app
 * - `X`: the mini program
 * - `I`: the iOS app
 */
export type SourceType = 'W' | 'H' | 'A' | 'X' | 'I'
const SOURCE_TYPE_SPELLINGS: Array<[SourceType, string[]]> = [
  ['W', ['w', 'c', 'wechat-h5', 'wx-h5', 'wecom', 'qywx', 'wxwork']],
  ['A', ['a', 'app', 'app-webview', 'app_webview', 'velmora-app', 'velmora-app-webview', 'android']],
  ['X', ['x', 'xcx', 'mp', 'mp-weixin']],
  ['I', ['i', 'ios', 'iphone']],
]

/** What opens: a room, the list of all rooms, or the invitation into a closed room. */
export type EntryTarget = 'detail' | 'list' | 'whitelistConfirm'

const TRUE_SPELLINGS = ['1', 'true', 'yes', 'y']
/** The live service's numbers for the apps in which a room can be watched. */
const WATCH_CLIENTS = [1, 2, 3, 4]
const APP_WATCH_CLIENT = 3

export const LIVE_ENTRY_ROUTE = 'pages/live/entry'

/** Returns the value of an option, whichever of its names the link uses. Returns an empty string if the link hasn't set it. */
export function getOption(options: EntryOptions, name: OptionName): string {
  const names = [name, ...OPTION_ALIASES[name]]
  return names.map((key) => options[key]).find(Boolean) ?? ''
}

/** Returns the value of an option in lower case and without outer whitespace, so that it can be compared. */
const getKeyword = (options: EntryOptions, name: OptionName) => getOption(options, name).trim().toLowerCase()

export const getSourceType = (options: EntryOptions, userAgent?: string): SourceType =>
  normalizeSourceType(inferLiveEntrySourceType(options, userAgent))

export const isAppSourceType = (sourceType: SourceType) => sourceType === 'A' || sourceType === 'I'

function normalizeSourceType(value: string): SourceType {
  const keyword = value.trim().toLowerCase()
  const match = SOURCE_TYPE_SPELLINGS.find(([, spellings]) => spellings.includes(keyword))
  return match?.[0] ?? 'H'
}

/** Returns the source type in one of its spellings. In WeChat's browser, `H` is too vague, so `W` replaces it. */
function inferLiveEntrySourceType(options: EntryOptions, userAgent?: string): string {
  const statedType = getOption(options, 'sourceType')
  if (!statedType && isMarkedAsApp(options)) return 'app-webview'
  const isAnyWebPage = normalizeSourceType(statedType) === 'H'
  return isAnyWebPage && isWechatH5Runtime(userAgent) ? 'wechat-h5' : statedType
}

const isMarkedAsApp = (options: EntryOptions) => TRUE_SPELLINGS.includes(getKeyword(options, 'isApp'))

/** Whether this runs in WeChat's browser, but not in WeCom's. */
export const isWechatH5Runtime = (userAgent = navigator.userAgent) =>
  /micromessenger/i.test(userAgent) && !/wxwork/i.test(userAgent)

export function resolveEntryTarget(options: EntryOptions): EntryTarget {
  const keyword = getKeyword(options, 'entryTarget')
  if (keyword === 'list') return 'list'
  return /^whitelist-?confirm$/.test(keyword) ? 'whitelistConfirm' : 'detail'
}

/** Returns the number of the watch client, or `undefined` if the value isn't one of `WATCH_CLIENTS`. */
export const normalizeWatchClient = (value: unknown) => WATCH_CLIENTS.find((client) => client === Number(value))

export const hasLiveId = (options: EntryOptions) => getKeyword(options, 'liveId') !== ''

/** Whether the server has to confirm that the login is still valid, because the user re-enters a room. */
export const shouldValidateReauthToken = (options: EntryOptions) => getKeyword(options, 'scene') === 'reauth'

export const isLiveEntryPhoneRequired = (options: EntryOptions) =>
  [...TRUE_SPELLINGS, 'required'].includes(getKeyword(options, 'requirePhone'))

/**
 * Marks the options as those of a user who comes from the app, if `inApp` is true or the link says so. The source type is `I`
 * only if the link says so, and otherwise `A`.
 */
export function normalizeLiveEntryRuntimeOptions(options: EntryOptions, inApp = false): EntryOptions {
  const sourceType = getSourceType(options)
  const isFromApp = inApp || isMarkedAsApp(options) || isAppSourceType(sourceType)
  if (!isFromApp) return { ...options }
  return {
    ...options,
    sourceType: sourceType === 'I' ? 'I' : 'A',
    isApp: '1',
    watchClient: String(normalizeWatchClient(getOption(options, 'watchClient')) ?? APP_WATCH_CLIENT),
  }
}

/**
 * Whether the live room will request the login token from the app itself, by a message. Then no ticket is needed. Inside the
 * app, only a link that names no room needs one, because the ticket says which room opens.
 */
export const shouldUseDirectAppBridge = (options: EntryOptions, inApp = false) =>
  inApp && isAppSourceType(getSourceType(options)) && (hasLiveId(options) || resolveEntryTarget(options) !== 'detail')
