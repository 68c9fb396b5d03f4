/**
 * Reads the query of a link that leads into a live room. Several systems create such links, so most options have
 * several names, and their values several spellings.
 */

/** The query as it is in the link. Read it with the functions below. */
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
 * Where the user comes from. The letters are the live service's.
 * - `W`: a web page in WeChat, or in WeCom if the link says so
 * - `H`: any other web page
 * - `A`: the app, unless the link says that it is the iOS app
 * - `I`: the iOS app
 * - `X`: the mini program
 */
export type SourceType = 'W' | 'H' | 'A' | 'X' | 'I'

/** How links write each type. Everything else counts as `H`. */
const SOURCE_TYPE_SPELLINGS: Array<[SourceType, string[]]> = [
  ['W', ['w', 'c', 'wechat-h5', 'wx-h5', 'wecom', 'qywx', 'wxwork']],
  ['A', ['a', 'app', 'app-webview', 'app_webview', 'velmora-app', 'velmora-app-webview', 'android']],
  ['X', ['x', 'xcx', 'mp', 'mp-weixin']],
  ['I', ['i', 'ios', 'iphone']],
]

/** What opens: a room (`detail`), the list of all rooms, or the invitation into a closed room (`whitelistConfirm`). */
export type EntryTarget = 'detail' | 'list' | 'whitelistConfirm'

const TRUE_SPELLINGS = ['1', 'true', 'yes', 'y']

/** The live service's numbers for the programs in which a room can be watched. */
const WATCH_CLIENTS = [1, 2, 3, 4]

/** The number of this app. */
const APP_WATCH_CLIENT = 3

/** The page that such a link opens. */
export const LIVE_ENTRY_ROUTE = 'pages/live/entry'

/**
 * Returns the value of an option, whichever of its names the link uses. Returns an empty string if the link hasn't set
 * it.
 */
export function getOption(options: EntryOptions, name: OptionName): string {
  const names = [name, ...OPTION_ALIASES[name]]
  return names.map((key) => options[key]).find(Boolean) ?? ''
}

/** Returns the value of an option in lower case and without outer whitespace, so that it can be compared. */
const getNormalizedOption = (options: EntryOptions, name: OptionName) => getOption(options, name).trim().toLowerCase()

/**
 * Returns where the user comes from. The `sourceType` in the link decides. Without one, the `isApp` option does, and
 * then the browser.
 */
export function getSourceType(options: EntryOptions): SourceType {
  const statedType = getNormalizedOption(options, 'sourceType')
  if (!statedType && isMarkedAsApp(options)) return 'A'
  const sourceType = normalizeSourceType(statedType)
  // `H` only means that the user comes from a web page. The browser shows whether that page is in WeChat.
  return sourceType === 'H' && isWechatH5Runtime() ? 'W' : sourceType
}

export const isAppSourceType = (sourceType: SourceType) => sourceType === 'A' || sourceType === 'I'

function normalizeSourceType(spelling: string): SourceType {
  const match = SOURCE_TYPE_SPELLINGS.find(([, spellings]) => spellings.includes(spelling))
  return match?.[0] ?? 'H'
}

const isMarkedAsApp = (options: EntryOptions) => TRUE_SPELLINGS.includes(getNormalizedOption(options, 'isApp'))

/** Whether this runs in WeChat's own browser. WeCom's browser also calls itself "MicroMessenger", but doesn't count. */
export const isWechatH5Runtime = () =>
  /micromessenger/i.test(navigator.userAgent) && !/wxwork/i.test(navigator.userAgent)

export function resolveEntryTarget(options: EntryOptions): EntryTarget {
  const target = getNormalizedOption(options, 'entryTarget')
  if (target === 'list') return 'list'
  return /^whitelist-?confirm$/.test(target) ? 'whitelistConfirm' : 'detail'
}

/**
 * Converts the text of an option to the number of a watch client. Returns `undefined` if it isn't one of
 * `WATCH_CLIENTS`.
 */
export const normalizeWatchClient = (value: unknown) => WATCH_CLIENTS.find((client) => client === Number(value))

export const hasLiveId = (options: EntryOptions) => getNormalizedOption(options, 'liveId') !== ''

/** Whether the server has to confirm that the login is still valid, because the user re-enters a room. */
export const shouldValidateReauthToken = (options: EntryOptions) => getNormalizedOption(options, 'scene') === 'reauth'

/** Whether the link is only for users with a phone number. */
export const isLiveEntryPhoneRequired = (options: EntryOptions) =>
  [...TRUE_SPELLINGS, 'required'].includes(getNormalizedOption(options, 'requirePhone'))

/**
 * Returns the options for a link that is opened inside the app: they say that the user comes from the app, whatever the
 * link itself says.
 */
export const addAppOptions = (options: EntryOptions): EntryOptions => ({
  ...options,
  sourceType: getSourceType(options) === 'I' ? 'I' : 'A',
  watchClient: String(normalizeWatchClient(getOption(options, 'watchClient')) ?? APP_WATCH_CLIENT),
})

/**
 * Whether the live room will request the login token from the app by a message, so that no ticket is needed. A link to
 * a room without the room's id still needs a ticket, because the ticket says which room opens.
 */
export const shouldUseDirectAppBridge = (options: EntryOptions): boolean =>
  resolveEntryTarget(options) !== 'detail' || hasLiveId(options)

// The platform's name for this function.
export { addAppOptions as normalizeLiveEntryRuntimeOptions }
