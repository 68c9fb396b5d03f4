import type { CompanionConf } from '../../../src/apis/records/tickets'
import { refuse } from '../../core/family'
import type { World } from '../../core/world'
import { endOf, OFFLINE_STRATEGY, runOf, runs, strategies, type Run } from '../practice/runs'

/** How the places of a strategy are sold. Amounts are cents. */
interface Offer {
  /** Sold before a run is open; a deposit of 0 means that none is taken. */
  presale?: { deposit: number; price: number }
  retrainPrice: number
  /** The credits that a second time takes. */
  credits: number
  companion?: Required<CompanionConf>
}

const OFFERS: Record<number, Offer | undefined> = {
  3: { presale: { deposit: 0, price: 16_900 }, retrainPrice: 4_900, credits: 0 },
  [OFFLINE_STRATEGY]: {
    presale: { deposit: 50_000, price: 268_000 },
    retrainPrice: 60_050,
    credits: 20,
    companion: {
      startAge: 6,
      endAge: 12,
      description: '每位学员可以带一名6至12岁的孩子，孩子不另收费。上课期间有老师陪伴孩子活动。',
    },
  },
}
export const offerOf = (strategyId: number): Offer => OFFERS[strategyId] ?? { retrainPrice: 9_900, credits: 0 }

/** A run that is missing here has no venue yet. */
export const VENUES: Record<number, string | undefined> = {
  501: '杭州市西湖区曙光路120号 三楼报告厅',
  502: '上海市徐汇区漕溪北路88号',
  503: '南京市玄武区中山东路307号',
}
export const retrainPlaces = (run: Run) => (run.id === 504 ? 0 : 20)

export const GRADES = ['幼儿园', '一年级', '二年级', '三年级', '四年级', '五年级', '六年级', '初中'].map(
  (name, place) => ({
    id: place + 1,
    name,
  }),
)

export const isOpen = (world: World, run: Run) => endOf(run) > world.now()
export const openRuns = (world: World, strategyId: number) =>
  runs(world).all.filter((run) => run.strategyId === strategyId && isOpen(world, run))
export const namedRun = (world: World, id?: string) => runOf(world, id) ?? refuse(1, '活动不存在')
export const namedStrategy = (id?: string | number) =>
  strategies.find((one) => one.id === Number(id)) ?? refuse(1, '活动不存在')
