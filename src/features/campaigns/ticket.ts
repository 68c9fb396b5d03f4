import type { Endpoint } from '@/apis/endpoint'
import { required } from '@/apis/http'
import type { DrawTicket } from '@/apis/records/campaigns'

/** The new ticket's number; an answer without one is a failure. */
export async function claimTicket(ask: Endpoint<DrawTicket>, activityId: string): Promise<string> {
  const { code } = required(await ask({ activityId }))
  return String(required(code || undefined))
}
