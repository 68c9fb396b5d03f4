import type { Fields } from '@/apis/http'
import { POSTER_TYPE, POSTER_ERROR } from '@/apis/records/posters'
import { columnProduct, VIP_PRODUCT } from '@/features/membership/products'
import { buildLink, toQuery, type Query } from '@/navigation'
import type { Product } from '@/services/purchase'

/**
 * Salespeople share posters that sell the membership or a column. The QR code on a poster opens this page, with these
 * parameters. The same object is stored on the phone while the user is buying.
 */
interface Poster {
  /** One of `POSTER_TYPE`. 0 if the link names none. */
  payType: number
  columnId: number
  teacherId: number
  /** The user who has shared the poster. */
  promoteId: string | number
  /** The user whom the poster names as its recommender. 0 if there is none. */
  recommendId: string | number
}

interface PosterType {
  /** The server's name for the product in an order. */
  buyType: string
  createProduct: (columnId: number) => Product
  /** The path of the page where buyers find their courses. */
  learningPage: string
}

const COURSE_LIST_PAGE = 'pages/home/curriculum/Curriculum'
const POSTER_TYPES: Partial<Record<number, PosterType>> = {
  [POSTER_TYPE.MEMBERSHIP]: { buyType: 'VIP', createProduct: () => VIP_PRODUCT, learningPage: COURSE_LIST_PAGE },
  [POSTER_TYPE.PLATFORM_COLUMN]: { buyType: 'COLUMN', createProduct: columnProduct, learningPage: COURSE_LIST_PAGE },
  [POSTER_TYPE.TEACHER_COLUMN]: {
    buyType: 'COLUMN',
    createProduct: columnProduct,
    learningPage: 'pages/home/teachersList/TeachersList',
  },
  [POSTER_TYPE.TEAM_COLUMN]: {
    buyType: 'TEAM',
    createProduct: (columnId) => ({ kind: 'team', id: columnId }),
    learningPage: 'pages/team/teamServiceDetails/TeamServiceDetails',
  },
}

export const NOT_ON_SALE = '专栏暂时无法购买，请联系助教咨询'

/**
 * Tells the user why the server hasn't created an order. The keys are the values of `type` in the server's response.
 */
export const ORDER_ERROR_MESSAGES: Partial<Record<number, string>> = {
  [POSTER_ERROR.CHANGED]: '专栏信息已变更，请重新查看',
  [POSTER_ERROR.NOT_ON_SALE]: NOT_ON_SALE,
  [POSTER_ERROR.BAD_RECOMMENDER]: '推荐人状态异常，无法购买',
}

export const parsePosterQuery = ({ type, columnId, teacherId, promoteId, recommendId }: Query): Poster => ({
  payType: Number(type) || 0,
  columnId: Number(columnId) || 0,
  teacherId: Number(teacherId) || 0,
  promoteId: promoteId || 0,
  recommendId: recommendId || 0,
})

/** Returns what the poster sells. `undefined` if this version of the app doesn't know the type of the poster. */
export function getPosterOffer({ payType, columnId, teacherId }: Poster) {
  const type = POSTER_TYPES[payType]
  if (!type) return undefined
  const query = payType === POSTER_TYPE.TEACHER_COLUMN ? { columnId, teacherId } : { columnId }
  return {
    product: type.createProduct(columnId),
    learningPage: buildLink(type.learningPage, toQuery(query)),
  }
}

/** Returns the fields for `generateOrderNO`. */
export function toOrderFields(poster: Poster, price: unknown): Fields {
  const { payType, columnId, teacherId, promoteId, recommendId } = poster
  const hasRecommender = String(recommendId) !== '0'
  return {
    columnId,
    buyType: POSTER_TYPES[payType]?.buyType,
    payWay: 'MONEY',
    promoteId,
    teamSource: 1,
    price,
    teamPosterType: payType,
    sourceId: payType === POSTER_TYPE.MEMBERSHIP ? teacherId : columnId,
    lecturerId: teacherId,
    ...(hasRecommender && { teamRecommendId: recommendId }),
  }
}
