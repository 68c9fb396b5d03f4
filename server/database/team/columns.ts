import { teamColumns, type TeamColumn } from './columnSeeds'

/**
 * Team columns (团队服务) contain the lessons of a coach. Users buy access to a column for a number of days: see
 * `access.ts`.
 */

/** Ids in requests are strings, and may be missing. */
export const findTeamColumn = (id: number | string | undefined) =>
  teamColumns.find((column) => column.id === Number(id))

export const getTeamColumnCover = ({ topic }: TeamColumn) => `/static/cover/${topic}-1.png`

/** Returns the fields of an order that depend on the column. */
export const toTeamOrder = (column: TeamColumn) =>
  ({
    kind: 'team',
    productId: column.id,
    title: column.title,
    picture: getTeamColumnCover(column),
    price: column.price,
  }) as const
