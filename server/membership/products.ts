/**
 * The content that users can buy: courses, columns and the membership, as they are offered to the user who sends the
 * request. All prices are in cents.
 */

import type { Database } from '../core/database'
import { throwRejection, type Call } from '../core/endpoints'
import type { User } from '../core/users'
import { canStudyColumn } from '../database/catalogue/columnStatus'
import { columns, membership, requireColumn } from '../database/lessons/columns'
import { findLesson } from '../database/lessons/lessons'
import { canStudy, ownsColumn } from '../database/membership/ownership'
import { getMembershipPrice } from '../database/membership/upgrade'
import { findTeamAccess } from '../database/team/access'
import { findTeamColumn, toTeamProduct } from '../database/team/columns'

const CONTENT_KINDS = ['course', 'column', 'vip', 'team'] as const

export interface ContentProduct {
  /** Becomes the `kind` of the order. */
  kind: (typeof CONTENT_KINDS)[number]
  /** The id of the course or column. */
  productId: number
  title: string
  picture?: string
  price: number
  /** If there is a discount, its price replaces the normal one, and its name tells the user why. */
  discount?: { price: number; name: string }
}

/** Whether an order of this kind is for content. Other orders are for example for goods or tickets. */
export const isContentKind = (kind: string) => CONTENT_KINDS.some((contentKind) => contentKind === kind)

/** There is only one membership, so its orders need no id. */
const MEMBERSHIP_ID = 0

// Each function whose name starts with `getBuyable` rejects the request if the user can't buy the product.

export function getBuyableCourse({ db, requireUser }: Call, id: string): ContentProduct {
  const course = findLesson('course', id)
  if (!course?.isPublished) throwRejection('课程已下架')
  if (course.isFree) throwRejection('该课程不单独出售')
  if (canStudy(db, requireUser(), course)) throwRejection('您已购买过该课程，无需重复购买')
  return { kind: 'course', productId: course.id, title: course.title, picture: course.cover, price: course.price }
}

export function getBuyableColumn({ db, requireUser }: Call, id: string): ContentProduct {
  const column = requireColumn(id)
  const user = requireUser()
  if (canStudyColumn(db, user, column.id)) throwRejection('您已购买过该专栏，无需重复购买')
  return {
    kind: 'column',
    productId: column.id,
    title: column.name,
    picture: column.cover,
    price: column.price,
    discount: hasColumnDiscount(db, user) ? column.discount : undefined,
  }
}

/** Whether the user gets columns at a discount. Members do, and so do users who have bought a column before. */
const hasColumnDiscount = (db: Database, { userId, isVip }: User) =>
  isVip || columns.some(({ id }) => ownsColumn(db, userId, id))

export function getBuyableMembership({ db, requireUser }: Call): ContentProduct {
  const { userId, isVip } = requireUser()
  if (isVip) throwRejection('您已经是会员了')
  const { price } = getMembershipPrice(db, userId)
  return { kind: 'vip', productId: MEMBERSHIP_ID, title: membership.name, price }
}

export function getBuyableTeamColumn({ db, requireUser }: Call, id: string): ContentProduct {
  const column = findTeamColumn(id) ?? throwRejection('专栏不存在')
  if (!column.isPublished) throwRejection('专栏已下架')
  if (findTeamAccess(db, requireUser().userId, column.id)) throwRejection('您已购买过该专栏，无需重复购买')
  return toTeamProduct(column)
}
