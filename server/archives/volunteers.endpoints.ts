/** The endpoints for volunteers, who advise families. Every volunteer can invite others. */

import { addRole, hasRole } from '../database/account/roles'
import { defineTable, type Database } from '../core/database'
import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { paginate } from '../core/lists'
import { DAY, sendAsMilliseconds } from '../core/time'
import { findUser, getSeedUser } from '../core/users'
import { matchesQuery, parseCompletePerson, requireVolunteer, toPersonRecord, type PersonWithPhone } from './person'
import { createSeedPerson } from './seedPeople'

interface Volunteer extends PersonWithPhone {
  id: number
  /** Missing for most volunteers of the seed data, who have no account on this server. */
  userId?: number
  /** The id of the user who has invited the volunteer. */
  inviterId?: number
  createdAt: number
}

/** How many volunteers of the seed data the user `main` has invited. */
const INVITED_VOLUNTEER_COUNT = 34
const DAYS_SINCE_LAST_INVITATION = 2.3
const DAYS_BETWEEN_INVITATIONS = 9.1
/** Indexes for `createSeedPerson`. The consultees have those from 0 to 32. */
const FIRST_INVITED_PERSON = 50
const INVITER_PERSON = 100
const FIRST_VOLUNTEER_ID = 500
/** After this time, a volunteer has a higher level. */
const TIME_TO_SENIOR_LEVEL = 90 * DAY

/** All volunteers, the latest first. */
const getVolunteers = defineTable((db): Volunteer[] => {
  const { userId, telephone } = getSeedUser(db, 'main')
  const createVolunteer = (personIndex: number, daysAgo: number) => ({
    ...createSeedPerson(personIndex),
    id: FIRST_VOLUNTEER_ID + personIndex,
    createdAt: db.now() - daysAgo * DAY,
  })
  const invitedVolunteers = Array.from({ length: INVITED_VOLUNTEER_COUNT }, (_, index) => ({
    ...createVolunteer(FIRST_INVITED_PERSON + index, DAYS_SINCE_LAST_INVITATION + index * DAYS_BETWEEN_INVITATIONS),
    inviterId: userId,
  }))
  const inviter = { ...createVolunteer(INVITER_PERSON, 400), name: '陆晓雯', userId, phone: telephone }
  return [...invitedVolunteers, inviter]
})

export default defineEndpoints({
  /** Whether the user is a volunteer. */
  getVolunteer({ db, requireUser }) {
    const isVolunteer = hasRole(db, requireUser().userId, 'volunteer')
    return { status: Number(isVolunteer), name: '志愿者' }
  },

  /** The user's own data as a volunteer. */
  getVolunteerInfo(call) {
    const { userId, telephone } = requireVolunteer(call)
    const volunteer = getVolunteers(call.db).find((row) => row.userId === userId) ?? rejectRequest('还没有填写个人信息')
    return { id: volunteer.id, phone: telephone, ...toPersonRecord(volunteer) }
  },

  /** Changes the user's own data. For users who aren't volunteers yet, this makes them volunteers. */
  addOrUpdateVlVolunteerInfo({ db, requireUser, fields }) {
    const { userId, telephone } = requireUser()
    if (!telephone) rejectRequest('请先绑定手机号')
    const person = parseCompletePerson(fields)
    const existingVolunteer = getVolunteers(db).find((volunteer) => volunteer.userId === userId)
    if (existingVolunteer) {
      Object.assign(existingVolunteer, person)
      return
    }
    // The app calls the user whose invitation the new volunteer has opened "senior".
    const requestedInviterId = Number(fields.seniorId)
    const inviterId = hasRole(db, requestedInviterId, 'volunteer') ? requestedInviterId : undefined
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

  /** The volunteers whom the user has invited. */
  getVolunteerList(call) {
    const { db, fields } = call
    const { userId } = requireVolunteer(call)
    const invitedVolunteers = getVolunteers(db).filter(
      (volunteer) =>
        volunteer.inviterId === userId && matchesQuery(fields.content, volunteer.name, getCurrentPhone(db, volunteer)),
    )
    const rows = paginate(invitedVolunteers, fields.currentPage, fields.pageSize)
    return {
      volunteerNumber: invitedVolunteers.length,
      volunteerVOList: rows.map((volunteer) => ({
        id: volunteer.id,
        name: volunteer.name,
        consultantPhone: getCurrentPhone(db, volunteer),
        createdAt: sendAsMilliseconds(volunteer.createdAt),
        levelName: db.now() - volunteer.createdAt > TIME_TO_SENIOR_LEVEL ? '资深志愿者' : '志愿者',
      })),
    }
  },
})

/** Volunteers may have changed the phone number of their account since they applied. */
const getCurrentPhone = (db: Database, { userId, phone }: Volunteer) => findUser(db, userId)?.telephone ?? phone
