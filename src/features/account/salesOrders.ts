import { RequestError } from '@/apis/http'
import { USER_LEVEL, type MemberRecord } from '@/apis/records/account'
import { sendUnsigned, isSuccess, getErrorMessage } from '@/apis/unsigned'
import { config } from '@/config'
import { isAndroid } from '@/platform/system'
import { session } from '@/store/session'
import { normalizeBaseUrl, isHttpUrl } from '@/utils/origins'

/**
 * Parent coaches see the orders of the people whom they have referred on a separate website. The app requests a ticket
 * for the website, which is valid once, and opens the website with it. So the website never receives the app's own
 * login token.
 */

const PARENT_COACH_SALES_ORDER_PATH = '/#/pages/sales-order/index'
const TICKET_PATH = '/api/v1/app/parent-coach/session/velmora-ticket'

interface ParentCoachSalesTicket {
  ticket?: string | number
  expiresIn?: number
}

/** Whether the "mine" tab has a link to the website. */
export function canShowParentCoachSalesOrder({ token, memberIndex }: { token: string; memberIndex?: MemberRecord }) {
  const isLoggedIn = toTrimmedText(token) !== ''
  const isParentCoach = Number(memberIndex?.levelId) === USER_LEVEL.PARENT_COACH
  return isLoggedIn && isParentCoach && hasVelmoraBoundPhone(memberIndex)
}

/** The server sends the phone number in one of three fields. */
const hasVelmoraBoundPhone = ({ telephone, mobile, phone }: MemberRecord = {}) =>
  toTrimmedText(telephone || mobile || phone) !== ''

/** Returns an empty string if the domain isn't a web address, or if the ticket is missing. */
export function buildParentCoachSalesOrderUrl(domain: string, ticket: string): string {
  const trimmedTicket = toTrimmedText(ticket)
  if (!normalizeSite(domain) || !trimmedTicket) return ''
  return getUrlBeforeTicket(domain) + encodeURIComponent(trimmedTicket)
}

/**
 * Whether an address leads to the website. The app's login token and the user's phone number must never be sent to the
 * website, so addresses that contain them aren't allowed.
 */
export function isAllowedParentCoachSalesOrderUrl(address: string, domain: string): boolean {
  const isOnWebsite = normalizeSite(domain) !== '' && toTrimmedText(address).startsWith(getUrlBeforeTicket(domain))
  const hasSecrets = /velmoraToken=|mobile=/.test(address)
  return isOnWebsite && !hasSecrets
}

const getUrlBeforeTicket = (domain: string) => `${normalizeSite(domain)}${PARENT_COACH_SALES_ORDER_PATH}?ticket=`

/** Requests a ticket, and returns the address of the website with this ticket. Rejects with a message for the user. */
export async function loadSalesOrderUrl(): Promise<string> {
  const { liveApi, parentCoachDomain } = config
  if (!parentCoachDomain) throw new RequestError('订单线索地址暂未配置')
  const { ticket } = await requestParentCoachSalesOrderTicket({
    apiBase: liveApi,
    velmoraToken: session.token,
    sourceType: isAndroid() ? 'A' : 'I',
  })
  const url = buildParentCoachSalesOrderUrl(parentCoachDomain, ticket)
  if (!url) throw new RequestError('订单线索地址无效')
  return url
}

export async function requestParentCoachSalesOrderTicket(options: {
  apiBase: string
  velmoraToken: string
  sourceType: string
}) {
  const site = normalizeSite(options.apiBase)
  const velmoraToken = toTrimmedText(options.velmoraToken)
  if (!site || !velmoraToken) throw new RequestError('订单线索登录参数不完整')

  const { status, body } = await sendTicketRequest(site, { velmoraToken, sourceType: options.sourceType })
  const serverMessage = getErrorMessage(body)
  if (status !== 200) throw new RequestError(serverMessage || '订单线索静默登录失败')
  // The server sends the ticket in an envelope or without one.
  const ticketRecord = isSuccess(body) ? body.data : body
  if (!ticketRecord?.ticket) throw new RequestError(serverMessage || '订单线索登录票据无效')
  return { ticket: String(ticketRecord.ticket), expiresIn: ticketRecord.expiresIn ?? 0 }
}

async function sendTicketRequest(site: string, json: object) {
  try {
    return await sendUnsigned<ParentCoachSalesTicket>(site + TICKET_PATH, { json })
  } catch {
    throw new RequestError('订单线索静默登录失败，请稍后重试')
  }
}

const toTrimmedText = (value: unknown) => String(value ?? '').trim()

/** Removes slashes at the end of an address. Returns an empty string if the text isn't a web address. */
function normalizeSite(address: string): string {
  const site = normalizeBaseUrl(address)
  return isHttpUrl(site) ? site : ''
}
