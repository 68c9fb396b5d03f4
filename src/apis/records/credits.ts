/** Study credits ("学分") of one source. */
export interface CreditSum {
  source?: string
  integral?: number
  /** 0 spent, else earned. */
  type?: number
  code?: number
}

export interface IntegralSumBySource {
  totalIntegral?: number
  /** What a ticket asks for; the rules name it. */
  ticketIntegral?: number
  integralList?: CreditSum[]
}

export interface CreditRecord {
  title?: string
  integral?: number
  /** In seconds. */
  createTime?: number
}
