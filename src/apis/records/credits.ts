/**
 * Study credits (学分), which users receive for learning. Field names are the server's. The server calls credits
 * "integral". In other records, "integral" means health beans.
 */

/** The credits from one source, such as finished lessons. */
export interface CreditSum {
  /** The name of the source. */
  source?: string
  /** The id of the source. */
  code?: number
  integral?: number
  /** 0 if the user has spent these credits, and any other number if they have earned them. */
  type?: number
}

export interface IntegralSumBySource {
  totalIntegral?: number
  /** How many credits the user needs for a ticket. */
  ticketIntegral?: number
  integralList?: CreditSum[]
}

/** Credits that the user has received or spent at one time. */
export interface CreditRecord {
  title?: string
  integral?: number
  /** In seconds. */
  createTime?: number
}
