import { chinaTime } from '../core/time'
import { attendClass, deny, isCadre } from './access'
import { books } from '../world/programme/books'
import { isOpen, type Content, type Day } from '../world/programme/periods'
import { handedAt, statusOf } from '../world/programme/study'
import { family, pageOf } from '../core/family'
import type { World } from '../core/world'
import { membersOf, ROLE, type Student } from '../world/practice/runs'

/** Who in a class has done an assignment. */

const assignmentsOf = (day?: Day) =>
  day?.contents.filter(({ homework, type }) => homework || type === 'REFRAME_TRAINING') ?? []

function hasDone(world: World, student: Student, content: Content): boolean {
  const study = books(world)
  const step = { student, content }
  return content.homework ? Boolean(handedAt(study.homework, step)) : statusOf(study, step) === 'COMPLETED'
}

/** What the filter names, if it names anything. */
const named = <T extends { id: number }>(list: T[], id?: string) =>
  id === undefined ? undefined : (list.find((one) => one.id === Number(id)) ?? deny('ZV_COMPLETION_FILTER_INVALID'))

export default family({
  zarvicCompletion: (call) => {
    const { world, fields } = call
    const { period, student, schoolClass } = attendClass(call)
    if (!isCadre(student)) deny('ZV_COMPLETION_FORBIDDEN')
    const begun = ({ starts }: Day) => starts <= world.now()
    const students = membersOf(world, schoolClass.id).filter(({ roleId }) => roleId !== ROLE.COACH)
    const groups = [...new Set(students.map(({ groupNo }) => groupNo))]
      .sort((a, b) => a - b)
      .map((id) => ({ id, label: id ? `${id}组` : '未分组', available: true }))

    const day =
      named(period.days, fields.dayId) ?? period.days.filter((one) => begun(one) && assignmentsOf(one).length).at(-1)
    const assignments = assignmentsOf(day)
    const content = named(assignments, fields.contentId) ?? assignments[0]
    const groupNo = named(groups, fields.groupNo)?.id
    if (day && !begun(day)) deny('ZV_CONTENT_NOT_OPEN')

    const head = {
      activityId: period.run.id,
      periodName: period.run.name,
      classId: schoolClass.id,
      className: schoolClass.name,
      status: fields.status === 'COMPLETED' ? ('COMPLETED' as const) : ('INCOMPLETE' as const),
      page: Number(fields.page),
      pageSize: Number(fields.pageSize),
      updatedAt: chinaTime(world.now()),
      dayId: day?.id,
      groupNo,
      groups,
      days: period.days.map((one) => ({
        id: one.id,
        label: `第${one.number}天 · ${chinaTime(one.starts).slice(5, 10)}`,
        available: begun(one),
      })),
      assignments: assignments.map((one) => ({ id: one.id, label: one.title, available: isOpen(world, one) })),
    }
    if (!content)
      return {
        ...head,
        contentId: undefined,
        emptyReason: day ? 'NO_ASSIGNMENT' : 'NOT_OPEN',
        total: undefined,
        completed: undefined,
        incomplete: undefined,
        completionRate: undefined,
        members: [],
      }

    const counted = students.filter((one) => groupNo === undefined || one.groupNo === groupNo)
    const done = counted.filter((one) => hasDone(world, one, content))
    const behind = counted.filter((one) => !done.includes(one))
    return {
      ...head,
      contentId: content.id,
      emptyReason: undefined,
      total: counted.length,
      completed: done.length,
      incomplete: behind.length,
      completionRate: counted.length ? Math.round((100 * done.length) / counted.length) : undefined,
      members: pageOf(head.status === 'COMPLETED' ? done : behind, head.page, head.pageSize).map((one) => ({
        id: one.id,
        name: one.name,
        avatarUrl: one.avatar,
        groupNo: one.groupNo,
        groupName: groups.find(({ id }) => id === one.groupNo)?.label,
      })),
    }
  },
})
