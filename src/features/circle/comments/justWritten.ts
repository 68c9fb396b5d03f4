import type { Flag } from '@/apis/records/common'
import type { Paged } from '@/habits'

/** Whether the viewer wrote a row: the circle's lists say it in the first way, a homework's in the second. */
interface Written {
  isMyself?: Flag
  own?: boolean
}

/**
 * Loads a list anew in which the member has just written, and answers their new row, wherever the server puts it. One that
 * stands further down than anybody has scrolled comes to the top.
 */
export async function justWritten<Row extends Written>(list: Paged<Row>, all: () => Promise<Row[]>) {
  const known = new Set(list.rows.value.map(list.key))
  const isNew = (row: Row) => (row.isMyself || row.own) && !known.has(list.key(row))
  await list.reload()
  const shown = list.rows.value.find(isNew)
  if (shown || list.ended.value) return shown
  const further = (await all().catch(() => [])).filter(isNew).at(-1) // there, the newest stand last
  if (further) list.add(further)
  return further
}
