import { RequestError } from '@/apis/http'
import type { MemberRecord } from '@/apis/records/account'
import { sendUnsigned, isSuccess, getErrorMessage } from '@/apis/unsigned'
import { config } from '@/config'
import { isAndroid } from '@/platform/system'
import { session } from '@/store/session'
import { trimTrailingSlashes, isWebAddress } from '@/utils/origins'

/**
 * Parent coaches see their sales orders on a separate website. The app logs them in there with a one-time ticket, so that the
 * website never receives the app's own token.
 */

const PARENT_COACH_SALES_LEVEL_ID = 28
const PARENT_COACH_SALES_ORDER_PATH = '/#/pages/sales-order/index'
const TICKET_PATH = '/api/v1/app/parent-coach/session/velmora-ticket'

interface ParentCoachSalesTicket {
  ticket?: string | number
  expiresIn?: number
}

export const canShowParentCoachSalesOrder = ({ token, memberIndex }: { token: string; memberIndex?: MemberRecord }) =>
  toTrimmedText(token) !== '' &&
  hasVelmoraBoundPhone(memberIndex) &&
  Number(memberIndex?.levelId) === PARENT_COACH_SALES_LEVEL_ID

const hasVelmoraBoundPhone = ({ telephone, mobile, phone }: MemberRecord = {}) =>
  toTrimmedText(telephone || mobile || phone) !== ''

/** Returns an empty text if the domain isn't a web address or the ticket is missing. */
export function buildParentCoachSalesOrderUrl(domain: string, ticket: string): string {
  const trimmedTicket = toTrimmedText(ticket)
  if (!normalizeSite(domain) || !trimmedTicket) return ''
  return getUrlBeforeTicket(domain) + encodeURIComponent(trimmedTicket)
}

/** Whether an address is one that `buildParentCoachSalesOrderUrl` makes. Addresses with personal data aren't. */
export const isAllowedParentCoachSalesOrderUrl = (address: string, domain: string) =>
  normalizeSite(domain) !== '' &&
  toTrimmedText(address).startsWith(getUrlBeforeTicket(domain)) &&
  !/velmoraToken=|mobile=/.test(address)

const getUrlBeforeTicket = (domain: string) => `${normalizeSite(domain)}${PARENT_COACH_SALES_ORDER_PATH}?ticket=`

/** Loads a ticket and returns the website's address with it. Rejects with a message for the user. */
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

/** Removes slashes at the end. Returns an empty text if it isn't a web address. */
function normalizeSite(address: string): string {
  const site = trimTrailingSlashes(address)
  return isWebAddress(site) ? site : ''
}
