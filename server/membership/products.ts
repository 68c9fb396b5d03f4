import type { Database } from '../core/database'
import { rejectRequest, type Call } from '../core/endpoints'
import type { User } from '../core/users'
import { columns, findColumn, membership, PLATFORM_WRITER_ID } from '../database/lessons/columns'
import { findLesson } from '../database/lessons/lessons'
import { getBuyStatus, ownsColumn } from '../database/membership/ownership'
import { getUpgradeOffer } from '../database/membership/upgrade'
import { findTeamAccess } from '../database/team/access'
import { findTeamColumn, toTeamOrder } from '../database/team/columns'

/**
 * Courses, columns and the membership, as they are offered to the user who sends the request. All prices are in cents.
 */

export interface Product {
  /** Becomes the `kind` of the order. */
  kind: 'course' | 'column' | 'vip' | 'team'
  /** The id of the course or column. */
  productId: number
  title: string
  picture?: string
  price: number
  /** Replaces the price, and tells the user why. */
  discount?: { price: number; name: string }
}

export const PRODUCT_KINDS: string[] = ['course', 'column', 'vip', 'team'] satisfies Array<Product['kind']>

/** There is only one membership, so its orders need no id. */
const MEMBERSHIP_ID = 0

// Each of these functions rejects the request if the user can't buy the product.

export function getCourse({ db, requireUser }: Call, id: string): Product {
  const course = findLesson('course', id)
  if (!course?.isPublished) rejectRequest('课程已下架')
  if (course.isFree || !course.price) rejectRequest('该课程不单独出售')
  if (getBuyStatus(db, requireUser(), course) !== 'MEMBER') rejectRequest('您已购买过该课程，无需重复购买')
  return { kind: 'course', productId: course.id, title: course.title, picture: course.cover, price: course.price }
}

export function getColumn({ db, requireUser }: Call, id: string): Product {
  const column = findColumn(id) ?? rejectRequest('专栏不存在')
  const user = requireUser()
  const isIncludedInMembership = user.isVip && column.writerId === PLATFORM_WRITER_ID
  if (isIncludedInMembership || ownsColumn(db, user.userId, column.id)) {
    rejectRequest('您已购买过该专栏，无需重复购买')
  }
  return {
    kind: 'column',
    productId: column.id,
    title: column.name,
    picture: column.cover,
    price: column.price,
    discount: hasDiscount(db, user) ? column.discount : undefined,
  }
}

/** Members, and users who have bought a column before, get further columns at a discount. */
const hasDiscount = (db: Database, { userId, isVip }: User) =>
  isVip || columns.some(({ id }) => ownsColumn(db, userId, id))

export function getMembership({ db, requireUser }: Call): Product {
  const { userId, isVip } = requireUser()
  if (isVip) rejectRequest('您已经是会员了')
  const { price } = getUpgradeOffer(db, userId)
  return { kind: 'vip', productId: MEMBERSHIP_ID, title: membership.name, price }
}

export function getTeamColumn({ db, requireUser }: Call, id: string): Product {
  const column = findTeamColumn(id) ?? rejectRequest('专栏不存在')
  if (!column.isOnSale) rejectRequest('专栏已下架')
  if (findTeamAccess(db, requireUser().userId, column.id)) rejectRequest('您已购买过该专栏，无需重复购买')
  return toTeamOrder(column)
}
