/*
 * Serves an audio player: it looks up one item together with its neighbours, and takes in reports
 * of plays and study time. A lookup builds the ordered list anew on each call and finds the
 * requested item in it, so the neighbours depend on the order that this same call asks for. The
 * reports all write to the state that `listening` returns for the database.
 */
import { listening, shelfOf, type Playable } from '../database/player/audio'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'

const NEWS = 29
const WORDS = ['course', 'article', 'audio', 'publicLecture', 'team', 'video']

/** The rows in the order in which the app plays them; a list that the app brings along keeps its own. */
function rowsFor({ db, fields, user }: Call): Playable[] {
  // The order here runs opposite to the default playing order, so only `asc` returns it as it is.
  const rows = shelfOf(Number(fields.type))({ db, fields, user, userId: user?.userId })
  const own = fields.resourceIdList?.match(/\d+/g)?.map(Number)
  // Ids without a row drop out, because `flatMap` flattens the empty array away. With rows 5 and
  // 7, `[7,9,5]` gives 7, 5. A text without digits falls through to the default order.
  if (own?.length) return own.flatMap((id) => rows.find((row) => row.id === id) ?? [])
  // `reverse` works in place, so the copy keeps the array from `shelfOf` unchanged.
  return fields.order === 'asc' ? rows : [...rows].reverse()
}

export default defineEndpoints({
  audioPlayNext: (call) => {
    const { fields, origin } = call
    const rows = rowsFor(call)
    const mixed = Number(fields.type) === NEWS
    const at = rows.findIndex(
      (row) => row.id === Number(fields.id) && (!mixed || row.resourceType === Number(fields.resourceType)),
    )
    if (at < 0) rejectRequest('这节内容已经下架了')
    const {
      id,
      audioId,
      title,
      path,
      seconds,
      cover,
      columnId,
      columnName,
      canBuy = true,
      canShelves = true,
    } = rows[at]
    // At either end of the list `row` is undefined, which gives -1, as text in the mixed list.
    // There, id 12 with resource type 3 becomes `12_3`.
    const name = (row?: Playable) => (mixed ? (row ? `${row.id}_${row.resourceType}` : '-1') : (row?.id ?? -1))
    return {
      playInfo: {
        id,
        audioId,
        title,
        audioAddress: path && origin + path,
        duration: seconds,
        teacherImg: cover,
        columnId: columnId ?? '',
        columnName: columnName ?? '',
        canBuy,
        canShelves,
      },
      lastOne: name(rows[at - 1]),
      nextOne: name(rows[at + 1]),
    }
  },

  addPlayCounts: ({ db, user, fields: { pkId, type } }) => {
    if (!(Number(pkId) > 0) || !WORDS.includes(type)) rejectRequest('内容不存在')
    const { plays, opened } = listening(db)
    const key = `${type} ${pkId}`
    plays.set(key, (plays.get(key) ?? 0) + 1)
    if (user) opened.add(`${user.userId} ${key}`)
  },

  completeCourse: ({ db, fields, user }) => {
    const { courseId, columnId, studyTime, fullStudy } = fields
    const { studied } = listening(db)
    const key = `${user?.userId} ${courseId}`
    if (!Number(courseId) || !Number(columnId)) rejectRequest('课程不存在')
    if (!user) return
    const before = studied.get(key) ?? { seconds: 0, whole: false }
    // Seconds add up over reports, while `whole` stays true once set: 40, then 25 with `fullStudy`
    // `1`, gives 65 and true.
    studied.set(key, { seconds: before.seconds + (Number(studyTime) || 0), whole: before.whole || fullStudy === '1' })
  },

  saveStudyTime: ({ db, fields }) => {
    const { studentId, activiteId, courseId, studyTime, fullStudy } = fields
    if (!Number(studentId) || !Number(courseId)) rejectRequest('学员信息有误')
    listening(db).classes.push({
      studentId: Number(studentId),
      activityId: Number(activiteId),
      courseId: Number(courseId),
      seconds: Number(studyTime) || 0,
      whole: fullStudy === '1',
    })
  },
})
