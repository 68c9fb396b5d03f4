/** What users can invite others to buy: the membership, and the columns of the platform, of teachers and of teams. */

import { basename } from 'node:path'
import { POSTER_TYPE } from '../../src/apis/records/posters'
import type { CodeOf } from '../../src/utils/codes'
import type { Invitation } from '../core/pictures/invitations'
import { columns, membership, PLATFORM_WRITER_ID } from '../database/lessons/columns'
import { teamColumns } from '../database/team/columnSeeds'

/** Returns `sleep-1` for `/static/cover/sleep-1.png`. */
const getCoverName = (path: string) => basename(path, '.png')

/** The fields of `Invitation` appear on the poster. */
export interface Product extends Invitation {
  posterType: CodeOf<typeof POSTER_TYPE>
  /** The id of the column, or 0 for the membership. No two products have the same id. */
  id: number
  /** 0 for team columns. */
  teacherId: number
  priceCents: number
}

export const MEMBERSHIP_PRODUCT: Product = {
  posterType: POSTER_TYPE.MEMBERSHIP,
  id: 0,
  teacherId: PLATFORM_WRITER_ID,
  title: membership.name,
  subtitle: '一次加入，平台专栏终身畅听',
  coverName: getCoverName(membership.cover),
  priceCents: membership.price,
}

export const columnProducts = columns.map(({ id, name, subtitle, cover, writerId, price }): Product => ({
  posterType: writerId === PLATFORM_WRITER_ID ? POSTER_TYPE.PLATFORM_COLUMN : POSTER_TYPE.TEACHER_COLUMN,
  id,
  teacherId: writerId,
  title: name,
  subtitle,
  coverName: getCoverName(cover),
  priceCents: price,
}))

const teamProducts = teamColumns
  .filter(({ isPublished }) => isPublished)
  .map(({ id, title, subtitle, topic, price }): Product => ({
    posterType: POSTER_TYPE.TEAM_COLUMN,
    id,
    teacherId: 0,
    title,
    subtitle,
    coverName: `${topic}-1`, // The first of the topic's covers.
    priceCents: price,
  }))

export const products = [MEMBERSHIP_PRODUCT, ...columnProducts, ...teamProducts]

/**
 * Finds a product by its id in a request. The ids are compared as text, because an empty one would become 0, which is
 * the id of the membership.
 */
export const findProduct = (requestedId: string) => products.find(({ id }) => String(id) === requestedId)
