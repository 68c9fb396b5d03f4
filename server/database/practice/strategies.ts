import { throwRejection } from '../../core/endpoints'

/**
 * A practical class (实战班), such as that about children's sleep. The API calls it a strategy. Each class runs several
 * times: see `activities.ts`.
 */
export interface Strategy {
  id: number
  name: string
}

export const SLEEP_STRATEGY_ID = 3

/** The class programme, which has pages of its own. */
export const PROGRAMME_STRATEGY_ID = 4

/** This strategy is taught offline, in several cities. All others are taught online. */
export const OFFLINE_STRATEGY_ID = 5

export const strategies: Strategy[] = [
  { id: SLEEP_STRATEGY_ID, name: '儿童睡眠实战班' },
  { id: PROGRAMME_STRATEGY_ID, name: 'Zarvic驾照实战班' },
  { id: OFFLINE_STRATEGY_ID, name: '亲子沟通线下实战班' },
]

export const requireStrategy = (id: string | number | undefined) =>
  strategies.find((strategy) => strategy.id === Number(id)) ?? throwRejection('实战班不存在')
