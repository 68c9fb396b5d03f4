/**
 * Parent coaches have a website, which lists the orders of the people whom they have referred. To open it, the app
 * requests a ticket that is valid once. So the website never receives the app's own login token.
 *
 * `ParentCoachSalesOrder` in the names of functions stands for this website. It is also the name of the page in which
 * the app shows it.
 */

import { RequestError } from '@/apis/http'
import { USER_LEVEL, type MemberRecord } from '@/apis/records/mineTab'
import { sendUnsigned, isSuccess, getErrorMessage } from '@/apis/unsigned'
import { config } from '@/config'
import { isAndroid } from '@/platform/system'
import { session } from '@/store/session'
import { normalizeBaseUrl, isHttpUrl } from '@/utils/origins'

const ORDERS_PATH = '/#/pages/sales-order/index'
const TICKET_PATH = '/api/v1/app/parent-coach/session/velmora-ticket'

interface ParentCoachSalesTicket {
  ticket?: string | number
  /** The lifetime of the ticket, in seconds. */
  expiresIn?: number
}

/** Whether the "mine" tab has a link to the website. */
export function canShowParentCoachSalesOrder(viewer: { token: string; memberIndex?: MemberRecord }) {
  const { token, memberIndex: member } = viewer
  const isLoggedIn = token.trim() !== ''
  const isParentCoach = Number(member?.levelId) === USER_LEVEL.PARENT_COACH
  return isLoggedIn && isParentCoach && hasVelmoraBoundPhone(member)
}

/** Requests a ticket, and resolves with the website's URL. Rejects with a message for the user. */
export async function loadParentCoachSalesOrderUrl(): Promise<string> {
  const { liveApi, parentCoachDomain } = config
  if (!parentCoachDomain) throw new RequestError('订单线索地址暂未配置')
  const { ticket } = await requestParentCoachSalesOrderTicket({
    apiBase: liveApi,
    velmoraToken: session.token,
    sourceType: isAndroid() ? 'A' : 'I', // Android or iOS
  })
  const url = buildParentCoachSalesOrderUrl(parentCoachDomain, ticket)
  if (!url) throw new RequestError('订单线索地址无效')
  return url
}

/** Exchanges the app's login token (`velmoraToken`) for a ticket to the website. */
export async function requestParentCoachSalesOrderTicket(options: {
  apiBase: string
  velmoraToken: string
  sourceType: string
}) {
  const apiUrl = normalizeSiteUrl(options.apiBase)
  const loginToken = options.velmoraToken.trim()
  if (!apiUrl || !loginToken) throw new RequestError('订单线索登录参数不完整')

  const { status, body } = await sendTicketRequest(apiUrl, {
    velmoraToken: loginToken,
    sourceType: options.sourceType,
  })
  const serverMessage = getErrorMessage(body)
  if (status !== 200) throw new RequestError(serverMessage || '订单线索静默登录失败')
  // The body is either an envelope with the record in `data`, or the record itself. That of an error has no ticket.
  const ticketRecord = isSuccess(body) ? body.data : body
  if (!ticketRecord?.ticket) throw new RequestError(serverMessage || '订单线索登录票据无效')
  return { ticket: String(ticketRecord.ticket), expiresIn: ticketRecord.expiresIn ?? 0 }
}

/**
 * Returns the URL of the page with the orders, or an empty string if `siteUrl` isn't a web address or the ticket is
 * missing.
 */
export function buildParentCoachSalesOrderUrl(siteUrl: string, ticket: string): string {
  const urlBeforeTicket = getUrlBeforeTicket(siteUrl)
  const trimmedTicket = ticket.trim()
  if (!urlBeforeTicket || !trimmedTicket) return ''
  return urlBeforeTicket + encodeURIComponent(trimmedTicket)
}

/**
 * Whether an address leads to the website. The app's login token and the user's phone number must never be sent to the
 * website, so addresses with these two parameters aren't allowed.
 */
export function isAllowedParentCoachSalesOrderUrl(address: string, siteUrl: string): boolean {
  const urlBeforeTicket = getUrlBeforeTicket(siteUrl)
  const isOnWebsite = urlBeforeTicket !== '' && address.trim().startsWith(urlBeforeTicket)
  const hasPrivateParameter = /velmoraToken=|mobile=/.test(address)
  return isOnWebsite && !hasPrivateParameter
}

/** Whether the user's account has a phone number, which the server sends in one of three fields. */
function hasVelmoraBoundPhone({ telephone, mobile, phone }: MemberRecord = {}): boolean {
  const phoneNumber = telephone || mobile || phone || ''
  return phoneNumber.trim() !== ''
}

/** Returns the part of the URL that comes before the ticket. Empty if `siteUrl` isn't a web address. */
function getUrlBeforeTicket(siteUrl: string): string {
  const normalizedUrl = normalizeSiteUrl(siteUrl)
  return normalizedUrl ? `${normalizedUrl}${ORDERS_PATH}?ticket=` : ''
}

async function sendTicketRequest(apiUrl: string, fields: object) {
  try {
    return await sendUnsigned<ParentCoachSalesTicket>(apiUrl + TICKET_PATH, { json: fields })
  } catch {
    throw new RequestError('订单线索静默登录失败，请稍后重试')
  }
}

/** Removes slashes at the end of an address. Returns an empty string if the text isn't a web address. */
function normalizeSiteUrl(address: string): string {
  const siteUrl = normalizeBaseUrl(address)
  return isHttpUrl(siteUrl) ? siteUrl : ''
}
