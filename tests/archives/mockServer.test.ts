/** The mock server's endpoints for volunteers, and for the archives that they keep about consultees. */

import { beforeEach, describe, expect, test } from 'vitest'
import { ENTRY_STATE, SAVE_RESULT, ARCHIVE_SEX } from '@/apis/records/archives'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'
import { CONSULTEE_ID, CONSULTEE_WITH_DRAFT, ENTRY_ID, NEW_PHONE } from './seedData'

/**
 * Serves for both roles: as the consultee of an entry, and as the applicant who becomes a
 * volunteer.
 */
const PERSON = {
  name: '何青',
  phone: NEW_PHONE,
  sex: ARCHIVE_SEX.FEMALE,
  birthDate: 0, // January 1, 1970
  code: '[330000,330100,null]', // Province and city, without a county.
  detailedAddress: '文三路',
}

/**
 * Answers the questions in their order: stage, topics, advice. These three are required. Options are given by index.
 */
const toAnswerFields = (...contents: unknown[]) => ({
  fillInOptionList: JSON.stringify(contents.map((content, index) => ({ id: index + 1, content }))),
})
/**
 * Becomes `[{"id":1,"content":0},{"id":2,"content":"1,3"},{"id":3,"content":"聊了吃饭"}]`. Several
 * chosen options are joined by commas. The stage 0 is the first option and counts as an answer,
 * not as a blank.
 */
const ENTRY = { ...PERSON, enable: ENTRY_STATE.SUBMITTED, ...toAnswerFields(0, '1,3', '聊了吃饭') }

let db: Database
let callAsVolunteer: ReturnType<typeof createApiClient>
// Each test gets its own database, so that entries, changed accounts and a replaced clock don't
// reach the next test.
beforeEach(() => {
  db = new Database()
  callAsVolunteer = createApiClient('main', db)
})

describe('a new entry', () => {
  const countEntries = async () => (await callAsVolunteer('getArchivesList')).archivesNumber!
  // A draft may be incomplete: this one has only a name and the first answer, without a phone
  // number.
  const saveDraft = () =>
    callAsVolunteer('archivesAddOrUpdate', { name: '何', enable: ENTRY_STATE.DRAFT, ...toAnswerFields(2) })

  test('a draft does not count as an entry, and is part of the next questionnaire', async () => {
    const countBefore = await countEntries()
    await saveDraft()
    expect(await countEntries()).toBe(countBefore)
    const { consultInfo, archivesVOList } = await callAsVolunteer('fillInArchives')
    expect(consultInfo).toMatchObject({ consultName: '何' })
    // The answer was sent as the number 2, but comes back as a string.
    expect(archivesVOList![0].fillInOptionList).toBe('2')
  })

  test('submitting the entry removes its draft, but not the draft about another consultee', async () => {
    const countBefore = await countEntries()
    await saveDraft()
    await callAsVolunteer('archivesAddOrUpdate', ENTRY)
    expect(await countEntries()).toBe(countBefore + 1)
    // Without an id, this asks for the draft about a new consultee. The id 0 in the response means
    // that there is no draft.
    const getDraftId = async (id?: number) => (await callAsVolunteer('fillInArchives', { id })).archivesContentId
    expect(await getDraftId()).toBe(0)
    expect(await getDraftId(CONSULTEE_WITH_DRAFT.id)).not.toBe(0)
  })

  test('nothing is saved if the phone number belongs to a known consultee', async () => {
    const { id: consulteeId } = await callAsVolunteer('archivesAddOrUpdate', ENTRY)
    const countBefore = await countEntries()
    // Only the name differs from the first entry. The phone number alone decides that the
    // consultee is known, and the response names the existing one.
    const response = await callAsVolunteer('archivesAddOrUpdate', { ...ENTRY, name: '别的名字' })
    expect(response).toEqual({ state: SAVE_RESULT.CONSULTEE_EXISTS, id: consulteeId })
    expect(await countEntries()).toBe(countBefore)
  })

  test('an entry shows the consultee a year older from the birthday on', async () => {
    // Months count from 0, so this is March 1, 2001.
    const birthDate = Date.UTC(2001, 2, 1)
    const { id: consulteeId } = await callAsVolunteer('archivesAddOrUpdate', { ...ENTRY, birthDate })
    const [entry] = await callAsVolunteer('getConsultArchivesList', { id: consulteeId })
    const loadAge = async () => (await callAsVolunteer('getConsultContentInfo', { id: entry.id })).consultInfo!.age
    // China is eight hours ahead of UTC, so 16:00 on February 28 is already midnight there. One
    // millisecond earlier, the consultee is still 24. An age calculated from the day in UTC would
    // stay at 24 for eight hours too long.
    const MIDNIGHT_IN_CHINA = Date.UTC(2026, 1, 28, 16) // The beginning of March 1, 2026.
    db.now = () => MIDNIGHT_IN_CHINA - 1
    expect(await loadAge()).toBe(24)
    db.now = () => MIDNIGHT_IN_CHINA
    expect(await loadAge()).toBe(25)
  })
})

test('the list of invited volunteers shows the phone numbers that their accounts have now', async () => {
  const volunteer = getSeedUser(db, 'customer')
  // Sent as `seniorId`, this puts the applicant into the list that is requested below.
  const seniorId = getSeedUser(db, 'main').userId // The user who has invited the volunteer.
  await createApiClient('customer', db)('addOrUpdateVlVolunteerInfo', { ...PERSON, seniorId })
  volunteer.telephone = NEW_PHONE
  const { volunteerVOList } = await callAsVolunteer('getVolunteerList')
  expect(volunteerVOList![0]).toMatchObject({ name: PERSON.name, consultantPhone: NEW_PHONE })
})

describe('rejected requests', () => {
  test('the server rejects users who are not volunteers', async () => {
    await expect(createApiClient('customer', db)('fillInArchives')).rejects.toThrow('您还不是志愿者')
  })

  test.each([
    { title: 'requests for a consultee of another volunteer', endpoint: 'getConsultContent', id: CONSULTEE_ID },
    { title: 'requests for an entry of another volunteer', endpoint: 'getConsultContentInfo', id: ENTRY_ID },
  ] as const)('the server rejects $title', async ({ endpoint, id }) => {
    // The customer has to become a volunteer first. Otherwise the request would already fail with
    // 您还不是志愿者, as in the test above, and would not show whether the server checks whose consultee
    // it is.
    const callAsNewVolunteer = createApiClient('customer', db)
    // With this application, the customer becomes a volunteer.
    await callAsNewVolunteer('addOrUpdateVlVolunteerInfo', PERSON)
    await expect(callAsNewVolunteer(endpoint, { id })).rejects.toThrow('咨询者不存在')
  })

  test('the server rejects entries without the required answers', async () => {
    // Replaces the answers from `ENTRY`: the stage is given, the topics are blank, and the advice
    // is left out entirely.
    const incompleteEntry = { ...ENTRY, ...toAnswerFields(0, '') }
    await expect(callAsVolunteer('archivesAddOrUpdate', incompleteEntry)).rejects.toThrow('必填')
  })
})
