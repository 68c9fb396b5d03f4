import { RequestError } from '@/apis/http'
import type { MemberRecord } from '@/apis/records/account'
import { askUnsigned, isSuccess, wordsIn } from '@/apis/unsigned'
import { config } from '@/config'
import { isAndroid } from '@/platform/system'
import { session } from '@/store/session'
import { baseOf, isWebAddress } from '@/utils/origins'

/** Parent coaches follow their leads on a site of its own. It gets a one-time ticket, never the app's login. */

const PARENT_COACH_SALES_LEVEL_ID = 28
const PARENT_COACH_SALES_ORDER_PATH = '/#/pages/sales-order/index'
const TICKET_PATH = '/api/v1/app/parent-coach/session/velmora-ticket'

const trimmed = (value: unknown) => String(value ?? '').trim()

function siteOf(address: string): string {
  const base = baseOf(address)
  return isWebAddress(base) ? base : ''
}

const hasVelmoraBoundPhone = ({ telephone, mobile, phone }: MemberRecord = {}) =>
  trimmed(telephone || mobile || phone) !== ''

export const canShowParentCoachSalesOrder = ({ token, memberIndex }: { token: string; memberIndex?: MemberRecord }) =>
  trimmed(token) !== '' &&
  hasVelmoraBoundPhone(memberIndex) &&
  Number(memberIndex?.levelId) === PARENT_COACH_SALES_LEVEL_ID

const beforeTicket = (domain: string) => `${siteOf(domain)}${PARENT_COACH_SALES_ORDER_PATH}?ticket=`

export const buildParentCoachSalesOrderUrl = (domain: string, ticket: string) =>
  siteOf(domain) && trimmed(ticket) ? beforeTicket(domain) + encodeURIComponent(trimmed(ticket)) : ''

export const isAllowedParentCoachSalesOrderUrl = (address: string, domain: string) =>
  siteOf(domain) !== '' && trimmed(address).startsWith(beforeTicket(domain)) && !/velmoraToken=|mobile=/.test(address)

interface ParentCoachSalesTicket {
  ticket?: string | number
  expiresIn?: number
}

export async function requestParentCoachSalesOrderTicket(asked: {
  apiBase: string
  velmoraToken: string
  sourceType: string
}) {
  const base = siteOf(asked.apiBase)
  const velmoraToken = trimmed(asked.velmoraToken)
  if (!base || !velmoraToken) throw new RequestError('订单线索登录参数不完整')
  const json = { velmoraToken, sourceType: asked.sourceType }
  const { status, body } = await askUnsigned<ParentCoachSalesTicket>(base + TICKET_PATH, { json }).catch(() => {
    throw new RequestError('订单线索静默登录失败，请稍后重试')
  })
  const said = wordsIn(body)
  if (status !== 200) throw new RequestError(said || '订单线索静默登录失败')
  const found = isSuccess(body) ? body.data : body
  if (!found?.ticket) throw new RequestError(said || '订单线索登录票据无效')
  return { ticket: String(found.ticket), expiresIn: found.expiresIn ?? 0 }
}

/** The site's address with a fresh ticket. Fails with the words for the member. */
export async function salesOrderAddress(): Promise<string> {
  const { liveApi, parentCoachDomain } = config
  if (!parentCoachDomain) throw new RequestError('订单线索地址暂未配置')
  const { ticket } = await requestParentCoachSalesOrderTicket({
    apiBase: liveApi,
    velmoraToken: session.token,
    sourceType: isAndroid() ? 'A' : 'I',
  })
  const address = buildParentCoachSalesOrderUrl(parentCoachDomain, ticket)
  if (!address) throw new RequestError('订单线索地址无效')
  return address
}
