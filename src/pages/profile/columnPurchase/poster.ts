import type { Fields } from '@/apis/http'
import { POSTER, POSTER_REFUSAL } from '@/apis/records/catalogue'
import { columnProduct, VIP_PRODUCT } from '@/features/membership/products'
import { queryOf, routeText, type Query } from '@/navigation'
import type { Product } from '@/services/purchase'

/** The offer that a poster's link names. */
interface Poster {
  payType: number
  columnId: number
  teacherId: number
  promoteId: string | number
  recommendId: string | number
}

export const posterOf = ({ type, columnId, teacherId, promoteId, recommendId }: Query): Poster => ({
  payType: Number(type) || 0,
  columnId: Number(columnId) || 0,
  teacherId: Number(teacherId) || 0,
  promoteId: promoteId || 0,
  recommendId: recommendId || 0,
})

const CATALOGUE = 'pages/home/curriculum/Curriculum'
const WARES: Partial<Record<number, { buyType: string; product: (id: number) => Product; page: string }>> = {
  [POSTER.VIP]: { buyType: 'VIP', product: () => VIP_PRODUCT, page: CATALOGUE },
  [POSTER.COLUMN]: { buyType: 'COLUMN', product: columnProduct, page: CATALOGUE },
  [POSTER.TEACHER]: { buyType: 'COLUMN', product: columnProduct, page: 'pages/home/teachersList/TeachersList' },
  [POSTER.TEAM]: {
    buyType: 'TEAM',
    product: (id) => ({ kind: 'team', id }),
    page: 'pages/team/teamServiceDetails/TeamServiceDetails',
  },
}

/** What is sold, and where it is studied; nothing for a type that this version doesn't know. */
export function wareOf({ payType, columnId, teacherId }: Poster) {
  const ware = WARES[payType]
  if (!ware) return undefined
  const query = queryOf({ columnId, ...(payType === POSTER.TEACHER && { teacherId }) })
  return {
    product: ware.product(columnId),
    learningPage: routeText({ path: ware.page, query }),
  }
}

export const orderFor = ({ payType, columnId, teacherId, promoteId, recommendId }: Poster, price: unknown): Fields => ({
  columnId,
  buyType: WARES[payType]?.buyType,
  payWay: 'MONEY',
  promoteId,
  teamSource: 1,
  price,
  teamPosterType: payType,
  sourceId: payType === POSTER.VIP ? teacherId : columnId,
  lecturerId: teacherId,
  ...(String(recommendId) !== '0' && { teamRecommendId: recommendId }),
})

export const NOT_ON_SALE = '专栏暂时无法购买，请联系助教咨询'
export const REFUSALS: Partial<Record<number, string>> = {
  [POSTER_REFUSAL.CHANGED]: '专栏信息已变更，请重新查看',
  [POSTER_REFUSAL.NOT_ON_SALE]: NOT_ON_SALE,
  [POSTER_REFUSAL.BAD_RECOMMENDER]: '推荐人状态异常，无法购买',
}
