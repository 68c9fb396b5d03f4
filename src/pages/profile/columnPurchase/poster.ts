/**
 * Salespeople share posters that sell the membership or a column (专栏), which is a series of courses. The QR code on a
 * poster opens this page. Its query says what the poster sells, and who has shared it.
 */

import type { Fields } from '@/apis/http'
import { POSTER_TYPE, POSTER_ERROR } from '@/apis/records/posters'
import { columnProduct as createColumnProduct, VIP_PRODUCT } from '@/features/membership/products'
import { buildLink, toQuery, type Query } from '@/navigation'
import type { Product } from '@/services/purchase'
import type { CodeOf } from '@/utils/codes'

/** What the query of the page contains. The field names are those of the query, except for `posterType`. */
interface Poster {
  /** 0 if the query contains none. */
  posterType: CodeOf<typeof POSTER_TYPE>
  columnId: number
  teacherId: number
  /** The user who has shared the poster. */
  promoteId: string | number
  /** The user whom the poster names as its recommender. 0 if there is none. */
  recommendId: string | number
}

/** What the posters of one type sell. */
interface ProductKind {
  /** The server's name for the kind in an order. */
  buyType: string
  createProduct: (columnId: number) => Product
  /** The path of the page where buyers find their courses. */
  learningPage: string
}

const COURSE_LIST_PAGE = 'pages/home/curriculum/Curriculum'

/** What posters sell, by `POSTER_TYPE`. */
const PRODUCT_KINDS: Partial<Record<number, ProductKind>> = {
  [POSTER_TYPE.MEMBERSHIP]: { buyType: 'VIP', createProduct: () => VIP_PRODUCT, learningPage: COURSE_LIST_PAGE },
  [POSTER_TYPE.PLATFORM_COLUMN]: {
    buyType: 'COLUMN',
    createProduct: createColumnProduct,
    learningPage: COURSE_LIST_PAGE,
  },
  [POSTER_TYPE.TEACHER_COLUMN]: {
    buyType: 'COLUMN',
    createProduct: createColumnProduct,
    learningPage: 'pages/home/teachersList/TeachersList',
  },
  [POSTER_TYPE.TEAM_COLUMN]: {
    buyType: 'TEAM',
    createProduct: (columnId) => ({ kind: 'team', id: columnId }),
    learningPage: 'pages/team/teamServiceDetails/TeamServiceDetails',
  },
}

export const NOT_ON_SALE_MESSAGE = '专栏暂时无法购买，请联系助教咨询'

/**
 * Tells the user why the server hasn't created an order. The keys are the values of `type` in the server's response.
 */
export const ORDER_ERROR_MESSAGES: Partial<Record<number, string>> = {
  [POSTER_ERROR.CHANGED]: '专栏信息已变更，请重新查看',
  [POSTER_ERROR.NOT_ON_SALE]: NOT_ON_SALE_MESSAGE,
  [POSTER_ERROR.BAD_RECOMMENDER]: '推荐人状态异常，无法购买',
}

export const parsePosterQuery = ({ type, columnId, teacherId, promoteId, recommendId }: Query): Poster => ({
  posterType: Number(type) || 0,
  columnId: Number(columnId) || 0,
  teacherId: Number(teacherId) || 0,
  promoteId: promoteId || 0,
  recommendId: recommendId || 0,
})

/** Returns what the poster sells. `undefined` if this version of the app doesn't know the type of the poster. */
export function getPosterOffer({ posterType, columnId, teacherId }: Poster) {
  const productKind = PRODUCT_KINDS[posterType]
  if (!productKind) return undefined
  // Only the page with the courses of a teacher needs to know the teacher.
  const query = posterType === POSTER_TYPE.TEACHER_COLUMN ? { columnId, teacherId } : { columnId }
  return {
    product: productKind.createProduct(columnId),
    learningPage: buildLink(productKind.learningPage, toQuery(query)),
  }
}

/** Returns the fields for `columnProfile`, which says whether the user owns the product, and what it costs. */
export const toProfileFields = ({ posterType, columnId, teacherId }: Poster): Fields => ({
  teacType: posterType,
  teacId: columnId,
  lecturerId: teacherId,
})

/** Returns what the phone stores about the poster while the user is buying. There, the type is called `payType`. */
export const toStoredPoster = ({ posterType, ...others }: Poster) => ({ payType: posterType, ...others })

/** The `teamSource` of orders that began with a poster. */
const FROM_POSTER = 1

/** Returns the fields for `generateOrderNO`. */
export function toOrderFields(poster: Poster, price: unknown): Fields {
  const { posterType, columnId, teacherId, promoteId, recommendId } = poster
  const fields = {
    columnId,
    buyType: PRODUCT_KINDS[posterType]?.buyType,
    payWay: 'MONEY',
    promoteId,
    teamSource: FROM_POSTER,
    price,
    teamPosterType: posterType,
    // The membership includes many columns, so its order contains the teacher in place of a column.
    sourceId: posterType === POSTER_TYPE.MEMBERSHIP ? teacherId : columnId,
    lecturerId: teacherId,
  }
  const hasRecommender = String(recommendId) !== '0' // The query of a poster without a recommender may contain a '0'.
  return hasRecommender ? { ...fields, teamRecommendId: recommendId } : fields
}
