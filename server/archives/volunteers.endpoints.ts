import { addRole, hasRole } from '../database/account/roles'
import { defineTable } from '../core/database'
import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { paginate } from '../core/lists'
import { DAY, inMilliseconds } from '../core/time'
import { getSeedUser } from '../core/users'
import {
  createSeedPerson,
  matchesQuery,
  parseCompletePerson,
  requireVolunteer,
  toPersonRecord,
  type Person,
} from './person'

/** The volunteers, who advise families. Every volunteer can invite others. */

interface Volunteer extends Person {
  id: number
  /** Missing for most volunteers of the seed data, who have no account on this server. */
  userId?: number
  phone: string
  /** The id of the user who has invited the volunteer. */
  inviterId?: number
  createdAt: number
}

/** The volunteers whom the first user has invited. */
const INVITED_VOLUNTEER_COUNT = 34
const DAYS_BETWEEN_INVITATIONS = 9.1
/** After this time, a volunteer has a higher level. */
const TIME_TO_SENIOR_LEVEL = 90 * DAY

/** The latest volunteers come first. */
const getVolunteers = defineTable((db): Volunteer[] => {
  const { userId, telephone } = getSeedUser(db, 'main')
  const createVolunteer = (personIndex: number, daysAgo: number) => ({
    ...createSeedPerson(personIndex),
    id: 500 + personIndex,
    createdAt: db.now() - daysAgo * DAY,
  })
  const invitedVolunteers = Array.from({ length: INVITED_VOLUNTEER_COUNT }, (_, index) => ({
    ...createVolunteer(50 + index, 2.3 + index * DAYS_BETWEEN_INVITATIONS),
    inviterId: userId,
  }))
  const inviter = { ...createVolunteer(100, 400), name: '陆晓雯', userId, phone: telephone }
  return [...invitedVolunteers, inviter]
})

export default defineEndpoints({
  getVolunteer: ({ db, requireUser }) => ({
    status: Number(hasRole(db, requireUser().userId, 'volunteer')),
    name: '志愿者',
  }),

  getVolunteerInfo(call) {
    const { userId, telephone } = requireVolunteer(call)
    const volunteer = getVolunteers(call.db).find((row) => row.userId === userId) ?? rejectRequest('还没有填写个人信息')
    return { id: volunteer.id, phone: telephone, ...toPersonRecord(volunteer) }
  },

  addOrUpdateVlVolunteerInfo({ db, requireUser, fields }) {
    const { userId, telephone } = requireUser()
    if (!telephone) rejectRequest('请先绑定手机号')
    const person = parseCompletePerson(fields)
    const existingVolunteer = getVolunteers(db).find((volunteer) => volunteer.userId === userId)
    if (existingVolunteer) {
      Object.assign(existingVolunteer, person)
      return
    }
    const seniorId = Number(fields.seniorId) // The user whose invitation the volunteer has opened.
    const inviterId = hasRole(db, seniorId, 'volunteer') ? seniorId : undefined
    getVolunteers(db).unshift({
      ...person,
      id: db.createId(),
      userId,
      phone: telephone,
      inviterId,
      createdAt: db.now(),
    })
    addRole(db, userId, 'volunteer')
  },

  getVolunteerList(call) {
    const { db, fields } = call
    const { userId } = requireVolunteer(call)
    const invitedVolunteers = getVolunteers(db).filter(
      ({ inviterId, name, phone }) => inviterId === userId && matchesQuery(fields.content, name, phone),
    )
    const rows = paginate(invitedVolunteers, fields.currentPage, fields.pageSize)
    return {
      volunteerNumber: invitedVolunteers.length,
      volunteerVOList: rows.map(({ id, name, phone, createdAt }) => ({
        id,
        name,
        consultantPhone: phone,
        createdAt: inMilliseconds(createdAt),
        levelName: db.now() - createdAt > TIME_TO_SENIOR_LEVEL ? '资深志愿者' : '志愿者',
      })),
    }
  },
})
