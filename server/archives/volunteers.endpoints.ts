import { addRole, hasRole } from '../database/account/roles'
import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { paginate } from '../core/lists'
import { getSeedUser } from '../core/users'
import { DAY, inMilliseconds } from '../core/time'
import { defineTable } from '../core/database'
import {
  createSeedPerson,
  matchesQuery,
  parseCompletePerson,
  requireVolunteer,
  toPersonRecord,
  type Person,
} from './person'

interface Volunteer extends Person {
  id: number
  /** Missing for the volunteers whom the first seed user has invited: they have no account on this server. */
  userId?: number
  phone: string
  /** The id of the user who has invited the volunteer. 0 if nobody has. */
  seniorId: number
  createdAt: number
}

const INVITED_VOLUNTEER_COUNT = 34
/** After this time, a volunteer has a higher level. */
const SENIOR_AFTER = 90 * DAY

/** The latest volunteers stand first. */
const volunteers = defineTable((db): Volunteer[] => {
  const { userId, telephone } = getSeedUser(db, 'main')
  const createVolunteer = (seed: number, daysAgo: number) => ({
    ...createSeedPerson(seed),
    id: 500 + seed,
    createdAt: db.now() - daysAgo * DAY,
  })
  return [
    ...Array.from({ length: INVITED_VOLUNTEER_COUNT }, (_, i) => ({
      ...createVolunteer(50 + i, 2.3 + i * 9.1),
      seniorId: userId,
    })),
    { ...createVolunteer(100, 400), name: '陆晓雯', userId, phone: telephone, seniorId: 0 },
  ]
})

export default defineEndpoints({
  getVolunteer: ({ db, requireUser }) => ({
    status: Number(hasRole(db, requireUser().userId, 'volunteer')),
    name: '志愿者',
  }),

  getVolunteerInfo(call) {
    const { userId, telephone } = requireVolunteer(call)
    const volunteer = volunteers(call.db).find((row) => row.userId === userId) ?? rejectRequest('还没有填写个人信息')
    return { id: volunteer.id, phone: telephone, ...toPersonRecord(volunteer) }
  },

  addOrUpdateVlVolunteerInfo({ db, requireUser, fields }) {
    const { userId, telephone } = requireUser()
    if (!telephone) rejectRequest('请先绑定手机号')
    const person = parseCompletePerson(fields)
    const volunteer = volunteers(db).find((row) => row.userId === userId)
    if (volunteer) {
      Object.assign(volunteer, person)
      return
    }
    const inviterId = Number(fields.seniorId)
    const seniorId = hasRole(db, inviterId, 'volunteer') ? inviterId : 0
    volunteers(db).unshift({ ...person, id: db.createId(), userId, phone: telephone, seniorId, createdAt: db.now() })
    addRole(db, userId, 'volunteer')
  },

  getVolunteerList(call) {
    const { db, fields } = call
    const { userId } = requireVolunteer(call)
    const invitedVolunteers = volunteers(db).filter(
      ({ seniorId, name, phone }) => seniorId === userId && matchesQuery(fields.content, name, phone),
    )
    const rows = paginate(invitedVolunteers, fields.currentPage, fields.pageSize)
    return {
      volunteerNumber: invitedVolunteers.length,
      volunteerVOList: rows.map(({ id, name, phone, createdAt }) => ({
        id,
        name,
        consultantPhone: phone,
        createdAt: inMilliseconds(createdAt),
        levelName: db.now() - createdAt > SENIOR_AFTER ? '资深志愿者' : '志愿者',
      })),
    }
  },
})
