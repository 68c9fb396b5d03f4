/** What users can invite others to buy: the membership, and the columns of the platform, of teachers and of teams. */

import { basename } from 'node:path'
import { POSTER_TYPE } from '../../src/apis/records/posters'
import type { Invitation } from '../core/pictures/invitations'
import { columns, membership, PLATFORM_WRITER_ID } from '../database/lessons/columns'
import { teamColumns } from '../database/team/columnSeeds'

/** The fields of `Invitation` appear on the poster. */
export interface Product extends Invitation {
  /** One of `POSTER_TYPE`. */
  posterType: number
  /** The id of the column, or 0 for the membership. No two products have the same id. */
  id: number
  /** 0 for team columns. */
  teacherId: number
  /** In cents. */
  price: number
}

export const MEMBERSHIP_PRODUCT: Product = {
  posterType: POSTER_TYPE.MEMBERSHIP,
  id: 0,
  teacherId: PLATFORM_WRITER_ID,
  title: membership.name,
  subtitle: '一次加入，平台专栏终身畅听',
  coverName: 'family-1',
  price: membership.price,
}

export const columnProducts = columns.map(({ id, name, subtitle, cover, writerId, price }): Product => ({
  posterType: writerId === PLATFORM_WRITER_ID ? POSTER_TYPE.PLATFORM_COLUMN : POSTER_TYPE.TEACHER_COLUMN,
  id,
  teacherId: writerId,
  title: name,
  subtitle,
  coverName: basename(cover, '.png'),
  price,
}))

const teamProducts = teamColumns
  .filter(({ isPublished }) => isPublished)
  .map(({ id, title, subtitle, topic, price }): Product => ({
    posterType: POSTER_TYPE.TEAM_COLUMN,
    id,
    teacherId: 0,
    title,
    subtitle,
    coverName: `${topic}-1`,
    price,
  }))

export const products = [MEMBERSHIP_PRODUCT, ...columnProducts, ...teamProducts]

/** Finds a product by the fields of a request, which are strings. */
export const findProduct = (posterType: string, id: string) =>
  products.find((product) => product.posterType === Number(posterType) && product.id === Number(id))
