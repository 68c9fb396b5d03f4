/**
 * Team columns (团队服务) contain the lessons of a coach. Users buy access to a column for a number of days: see
 * `access.ts`.
 */

import { teamColumns, type TeamColumn } from './columnSeeds'

/** Finds a team column by its id, which is a string or missing if it comes from a request. */
export const findTeamColumn = (id: number | string | undefined) =>
  teamColumns.find((column) => column.id === Number(id))

/** The wide picture of a column. */
export const getTeamColumnCover = ({ topic }: TeamColumn) => `/static/cover/${topic}-1.png`

/** The square picture of a column, which shared links show as well. */
export const getSquareTeamCover = ({ topic }: TeamColumn) => `/static/square/${topic}-1.png`

/** Returns the column as a product that can be ordered. */
export const toTeamProduct = (column: TeamColumn) =>
  ({
    kind: 'team',
    productId: column.id,
    title: column.title,
    picture: getTeamColumnCover(column),
    price: column.price,
  }) as const
