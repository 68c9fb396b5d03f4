/** What a link into a live room may say. Links come from many hands, so most things have several names. */

export type EntryOptions = Record<string, string | undefined>

const ALIASES = {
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
export type OptionName = keyof typeof ALIASES

/** Under the first of its names that has a value; else empty. */
export const optionOf = (options: EntryOptions, name: OptionName): string =>
  [name, ...ALIASES[name]].map((key) => options[key]).find(Boolean) ?? ''

const wordOf = (options: EntryOptions, name: OptionName) => optionOf(options, name).trim().toLowerCase()
const YES = ['1', 'true', 'yes', 'y']

/** W: a web page in WeChat or WeCom. H: any other web page. A: the app. X: the mini program. I: the iOS app. */
export type SourceType = 'W' | 'H' | 'A' | 'X' | 'I'
const SOURCE_WORDS: Array<[SourceType, string[]]> = [
  ['W', ['w', 'c', 'wechat-h5', 'wx-h5', 'wecom', 'qywx', 'wxwork']],
  ['A', ['a', 'app', 'app-webview', 'app_webview', 'velmora-app', 'velmora-app-webview', 'android']],
  ['X', ['x', 'xcx', 'mp', 'mp-weixin']],
  ['I', ['i', 'ios', 'iphone']],
]

function normalizeSourceType(value = ''): SourceType {
  const word = value.trim().toLowerCase()
  return SOURCE_WORDS.find(([, words]) => words.includes(word))?.[0] ?? 'H'
}
export const isAppSource = (letter: SourceType) => letter === 'A' || letter === 'I'

export const isWechatH5Runtime = (userAgent = navigator.userAgent) =>
  /micromessenger/i.test(userAgent) && !/wxwork/i.test(userAgent)

function inferLiveEntrySourceType(options: EntryOptions, userAgent?: string): string {
  const said = optionOf(options, 'sourceType')
  if (!said && YES.includes(wordOf(options, 'isApp'))) return 'app-webview'
  return isWechatH5Runtime(userAgent) && normalizeSourceType(said) === 'H' ? 'wechat-h5' : said
}
export const sourceTypeOf = (options: EntryOptions, userAgent?: string) =>
  normalizeSourceType(inferLiveEntrySourceType(options, userAgent))

export type EntryTarget = 'detail' | 'list' | 'whitelistConfirm'
export function resolveEntryTarget(options: EntryOptions): EntryTarget {
  const word = wordOf(options, 'entryTarget')
  if (word === 'list') return 'list'
  return /^whitelist-?confirm$/.test(word) ? 'whitelistConfirm' : 'detail'
}

const WATCH_CLIENTS = [1, 2, 3, 4]
const APP_WATCH_CLIENT = 3
export const normalizeWatchClient = (value: unknown) => WATCH_CLIENTS.find((one) => one === Number(value))

export const namesRoom = (options: EntryOptions) => wordOf(options, 'liveId') !== ''
export const shouldValidateReauthToken = (options: EntryOptions) => wordOf(options, 'scene') === 'reauth'
export const isLiveEntryPhoneRequired = (options: EntryOptions) =>
  [...YES, 'required'].includes(wordOf(options, 'requirePhone'))

/** Inside the app an entry comes from the app, whatever its link says. Only the link can make it an iOS one. */
export function normalizeLiveEntryRuntimeOptions(options: EntryOptions, inApp = false): EntryOptions {
  const letter = sourceTypeOf(options)
  if (!inApp && !YES.includes(wordOf(options, 'isApp')) && !isAppSource(letter)) return { ...options }
  return {
    ...options,
    sourceType: letter === 'I' ? 'I' : 'A',
    isApp: '1',
    watchClient: String(normalizeWatchClient(optionOf(options, 'watchClient')) ?? APP_WATCH_CLIENT),
  }
}

/** Such an entry needs no ticket: its web page asks the app for the login. */
export const shouldUseDirectAppBridge = (options: EntryOptions, inApp = false) =>
  inApp && isAppSource(sourceTypeOf(options)) && (namesRoom(options) || resolveEntryTarget(options) !== 'detail')

export const LIVE_ENTRY_ROUTE = 'pages/live/entry'
