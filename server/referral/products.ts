import { POSTER_TYPE } from '../../src/apis/records/posters'
import type { Invitation } from '../core/pictures/invitations'
import { columns, membership, PLATFORM_WRITER_ID } from '../database/lessons/columns'
import { teamColumns } from '../database/team/columnSeeds'

/** What users can invite others to buy. The fields of `Invitation` appear on the poster. */
export interface Product extends Invitation {
  /** One of `POSTER_TYPE`. */
  type: number
  /** The id of the column, or 0 for the membership. */
  id: number
  /** 0 for team columns. */
  teacherId: number
  /** In cents. */
  price: number
}

export const MEMBERSHIP_PRODUCT: Product = {
  type: POSTER_TYPE.MEMBERSHIP,
  id: 0,
  teacherId: PLATFORM_WRITER_ID,
  title: membership.name,
  subtitle: '一次加入，平台专栏终身畅听',
  coverName: 'family-1',
  price: membership.price,
}

export const columnProducts = columns.map(({ id, name, subtitle, cover, writerId, price }): Product => ({
  type: writerId === PLATFORM_WRITER_ID ? POSTER_TYPE.PLATFORM_COLUMN : POSTER_TYPE.TEACHER_COLUMN,
  id,
  teacherId: writerId,
  title: name,
  subtitle,
  coverName: getCoverName(cover),
  price,
}))

/** Returns `sleep-1` for `/static/cover/sleep-1.png`. */
function getCoverName(path: string): string {
  return path.slice(path.lastIndexOf('/') + 1, -'.png'.length)
}

const teamProducts = teamColumns
  .filter(({ isOnSale }) => isOnSale)
  .map(({ id, title, subtitle, topic, price }): Product => ({
    type: POSTER_TYPE.TEAM_COLUMN,
    id,
    teacherId: 0,
    title,
    subtitle,
    coverName: `${topic}-1`,
    price,
  }))

export const products = [MEMBERSHIP_PRODUCT, ...columnProducts, ...teamProducts]

/** `type` is one of `POSTER_TYPE`. */
export const findProduct = (type: string, id: string) =>
  products.find((product) => product.type === Number(type) && product.id === Number(id))
