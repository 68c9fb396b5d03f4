import { listening, shelfOf, type Playable } from '../world/player/audio'
import { family, refuse, type Call } from '../core/family'

const NEWS = 29
const WORDS = ['course', 'article', 'audio', 'publicLecture', 'team', 'video']

/** The rows in the order in which the app plays them; a list that the app brings along keeps its own. */
function rowsFor({ world, fields, member }: Call): Playable[] {
  const rows = shelfOf(Number(fields.type))({ world, fields, member, userId: member?.userId })
  const own = fields.resourceIdList?.match(/\d+/g)?.map(Number)
  if (own?.length) return own.flatMap((id) => rows.find((row) => row.id === id) ?? [])
  return fields.order === 'asc' ? rows : [...rows].reverse()
}

export default family({
  audioPlayNext: (call) => {
    const { fields, origin } = call
    const rows = rowsFor(call)
    const mixed = Number(fields.type) === NEWS
    const at = rows.findIndex(
      (row) => row.id === Number(fields.id) && (!mixed || row.resourceType === Number(fields.resourceType)),
    )
    if (at < 0) refuse(1, '这节内容已经下架了')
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

  addPlayCounts: ({ world, member, fields: { pkId, type } }) => {
    if (!(Number(pkId) > 0) || !WORDS.includes(type)) refuse(1, '内容不存在')
    const { plays, opened } = listening(world)
    const key = `${type} ${pkId}`
    plays.set(key, (plays.get(key) ?? 0) + 1)
    if (member) opened.add(`${member.userId} ${key}`)
  },

  completeCourse: ({ world, fields, member }) => {
    const { courseId, columnId, studyTime, fullStudy } = fields
    const { studied } = listening(world)
    const key = `${member?.userId} ${courseId}`
    if (!Number(courseId) || !Number(columnId)) refuse(1, '课程不存在')
    if (!member) return
    const before = studied.get(key) ?? { seconds: 0, whole: false }
    studied.set(key, { seconds: before.seconds + (Number(studyTime) || 0), whole: before.whole || fullStudy === '1' })
  },

  saveStudyTime: ({ world, fields }) => {
    const { studentId, activiteId, courseId, studyTime, fullStudy } = fields
    if (!Number(studentId) || !Number(courseId)) refuse(1, '学员信息有误')
    listening(world).classes.push({
      studentId: Number(studentId),
      activityId: Number(activiteId),
      courseId: Number(courseId),
      seconds: Number(studyTime) || 0,
      whole: fullStudy === '1',
    })
  },
})
