import type { Endpoint } from '@/apis/endpoint'
import { requireData } from '@/apis/http'
import type { DrawTicket } from '@/apis/records/campaigns'

/** Requests a ticket for the draw, and returns its number. Rejects if the response contains no number. */
export async function requestTicket(endpoint: Endpoint<DrawTicket>, activityId: string): Promise<string> {
  const { code } = requireData(await endpoint({ activityId }))
  // `requireData` only rejects missing values, but an empty string isn't a number either.
  return String(requireData(code || undefined))
}
