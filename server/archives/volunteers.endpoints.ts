/** The endpoints for volunteers, who advise families. Every volunteer can invite others. */

import { addRole, hasRole } from '../database/account/roles'
import { defineTable, type Database } from '../core/database'
import { defineEndpoints, throwRejection } from '../core/endpoints'
import { DAY, sendAsMilliseconds } from '../core/time'
import { findUser, getSeedUser } from '../core/users'
import { toPersonRecord, type PersonWithPhone } from './person'
import { getRequestedPage, matchesSearch, parseCompletePerson, requireVolunteer } from './requests'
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
// The fractions of days vary the time of day.
const DAYS_SINCE_LAST_INVITATION = 2.3
const DAYS_BETWEEN_INVITATIONS = 9.1
const DAYS_SINCE_INVITER_JOINED = 400

/** Indexes for `createSeedPerson`. The consultees have those from 0 to 32. */
const FIRST_INVITED_PERSON_INDEX = 50
const INVITER_PERSON_INDEX = 100

/** The id of a volunteer in the seed data is this number plus the index of the person. */
const VOLUNTEER_ID_OFFSET = 500

/** After this time, a volunteer has a higher level. */
const TIME_TO_SENIOR_LEVEL = 90 * DAY

/** All volunteers, the latest first. */
const getVolunteers = defineTable((db): Volunteer[] => {
  const { userId, telephone } = getSeedUser(db, 'main')
  const createVolunteer = (personIndex: number, daysAgo: number) => ({
    ...createSeedPerson(personIndex),
    id: VOLUNTEER_ID_OFFSET + personIndex,
    createdAt: db.now() - daysAgo * DAY,
  })
  const invitedVolunteers = Array.from({ length: INVITED_VOLUNTEER_COUNT }, (_, index) => ({
    ...createVolunteer(
      FIRST_INVITED_PERSON_INDEX + index,
      DAYS_SINCE_LAST_INVITATION + index * DAYS_BETWEEN_INVITATIONS,
    ),
    inviterId: userId,
  }))
  const inviter = {
    ...createVolunteer(INVITER_PERSON_INDEX, DAYS_SINCE_INVITER_JOINED),
    name: '陆晓雯',
    userId,
    phone: telephone,
  }
  return [...invitedVolunteers, inviter]
})

const findVolunteer = (db: Database, userId: number) =>
  getVolunteers(db).find((volunteer) => volunteer.userId === userId)

export default defineEndpoints({
  /** Whether the user is a volunteer. */
  getVolunteer({ db, requireUser }) {
    const isVolunteer = hasRole(db, requireUser().userId, 'volunteer')
    return { status: Number(isVolunteer), name: '志愿者' }
  },

  /** The user's own data as a volunteer. */
  getVolunteerInfo(call) {
    const { userId, telephone } = requireVolunteer(call)
    const volunteer = findVolunteer(call.db, userId)! // Users become volunteers by sending these data.
    return { id: volunteer.id, phone: telephone, ...toPersonRecord(volunteer) }
  },

  /** Changes the user's own data. For users who aren't volunteers yet, this makes them volunteers. */
  addOrUpdateVlVolunteerInfo(call) {
    const { db, fields } = call
    const { userId, telephone } = call.requireUser()
    if (!telephone) throwRejection('请先绑定手机号')
    const person = parseCompletePerson(call)
    const existingVolunteer = findVolunteer(db, userId)
    if (existingVolunteer) {
      Object.assign(existingVolunteer, person)
      return
    }
    // The app's "senior" is the user whose invitation the new volunteer has opened. Anybody could have sent the link,
    // so the server checks that this user is a volunteer.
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
    const { db } = call
    const { userId } = requireVolunteer(call)
    const invitedVolunteers = getVolunteers(db).filter(({ inviterId }) => inviterId === userId)
    const matches = invitedVolunteers.filter((volunteer) =>
      matchesSearch(call, [volunteer.name, getCurrentPhone(db, volunteer)]),
    )
    return {
      volunteerNumber: matches.length,
      volunteerVOList: getRequestedPage(call, matches).map((volunteer) => ({
        id: volunteer.id,
        name: volunteer.name,
        consultantPhone: getCurrentPhone(db, volunteer),
        createdAt: sendAsMilliseconds(volunteer.createdAt),
        levelName: db.now() - volunteer.createdAt > TIME_TO_SENIOR_LEVEL ? '资深志愿者' : '志愿者',
      })),
    }
  },
})

/**
 * Returns the phone number of the volunteer's account, which they may have changed since they became a volunteer.
 * Volunteers without an account only have the stored number.
 */
const getCurrentPhone = (db: Database, { userId, phone }: Volunteer) => findUser(db, userId)?.telephone ?? phone
