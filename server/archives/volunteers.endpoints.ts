import { holds, standingOf } from '../world/account/standing'
import { family, pageOf, refuse } from '../core/family'
import { seeded } from '../core/members'
import { DAY, inMs } from '../core/time'
import { slice } from '../core/world'
import { matches, recordOf, seedPerson, volunteer, wholePersonIn, type Person } from './person'

interface Volunteer extends Person {
  id: number
  /** The seeded juniors have no account here. */
  userId?: number
  phone: string
  /** Who invited them. */
  seniorId: number
  createdAt: number
}

const JUNIORS = 34
const SEASONED = 90 * DAY

/** The newest first. */
const volunteers = slice((world): Volunteer[] => {
  const { userId, telephone } = seeded(world, 0)
  const row = (n: number, days: number) => ({ ...seedPerson(n), id: 500 + n, createdAt: world.now() - days * DAY })
  return [
    ...Array.from({ length: JUNIORS }, (_, n) => ({ ...row(50 + n, 2.3 + n * 9.1), seniorId: userId })),
    { ...row(100, 400), name: '陆晓雯', userId, phone: telephone, seniorId: 0 },
  ]
})

export default family({
  getVolunteer: ({ world, me }) => ({ status: Number(holds(world, me().userId, 'volunteer')), name: '志愿者' }),

  getVolunteerInfo(call) {
    const { userId, telephone } = volunteer(call)
    const own = volunteers(call.world).find((one) => one.userId === userId) ?? refuse(1, '还没有填写个人信息')
    return { id: own.id, phone: telephone, ...recordOf(own) }
  },

  addOrUpdateVlVolunteerInfo({ world, me, fields }) {
    const { userId, telephone } = me()
    if (!telephone) refuse(1, '请先绑定手机号')
    const person = wholePersonIn(fields)
    const own = volunteers(world).find((one) => one.userId === userId)
    if (own) return void Object.assign(own, person)
    const inviter = Number(fields.seniorId)
    const seniorId = holds(world, inviter, 'volunteer') ? inviter : 0
    volunteers(world).unshift({ ...person, id: world.id(), userId, phone: telephone, seniorId, createdAt: world.now() })
    standingOf(world, userId).roles.add('volunteer')
  },

  getVolunteerList(call) {
    const { world, fields } = call
    const { userId } = volunteer(call)
    const juniors = volunteers(world).filter(
      ({ seniorId, name, phone }) => seniorId === userId && matches(fields.content, name, phone),
    )
    return {
      volunteerNumber: juniors.length,
      volunteerVOList: pageOf(juniors, fields.currentPage, fields.pageSize).map(({ id, name, phone, createdAt }) => ({
        id,
        name,
        consultantPhone: phone,
        createdAt: inMs(createdAt),
        levelName: world.now() - createdAt > SEASONED ? '资深志愿者' : '志愿者',
      })),
    }
  },
})
