/** How the mock server stores homework and reframe answers. */

import { describe, expect, test } from 'vitest'
import type { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { getStudyMedals } from '../../server/database/circle/medals'
import { getVisiblePosts } from '../../server/database/circle/posts'
import { POINT_RULES } from '../../server/database/programme/ledger'
import { getStudyRecords } from '../../server/database/programme/studyRecords'
import { createApiClient } from '../support/apiClient'
import { CLASSMATE_STUDENT_ID, CLASSMATE_USER, CONTENT, MAIN_STUDENT } from './seedData'
import { createStudyServer } from './studyServer'

/** The older endpoints have a number for each resource type. */
const RESOURCE_TYPE = { ARTICLE: 2, REFRAME_FORM: 5 }

/**
 * The values of `postRight`. Homework is a post of the learning circle. Users can open unlisted posts, too, but the feeds
 * don't contain them.
 */
const POST_RIGHT = { UNLISTED: 0, LISTED: 1 }

/** Returns the newest post, which is the last one in the list. */
const getLatestPost = (db: Database) => getVisiblePosts(db).at(-1)!

describe('homework', () => {
  const { contentId, resourceId } = CONTENT.articleOfDay8
  // These fields identify the lesson for the draft and the class list, and `HOMEWORK` adds what is
  // needed to submit.
  const LESSON = {
    ...MAIN_STUDENT,
    zarvicContentId: contentId,
    courseId: resourceId,
    type: RESOURCE_TYPE.ARTICLE,
  }
  const HOMEWORK = { ...LESSON, postRight: POST_RIGHT.LISTED, content: '好'.repeat(100) }

  test('homework with forbidden words becomes a draft that lists these words', async () => {
    const { callApi } = createStudyServer()
    // The valid text stays in front of the forbidden words, so these words are the only reason for
    // the refusal.
    const response = await callApi('saveHomework', { ...HOMEWORK, content: `${HOMEWORK.content}加微信` })
    // The refusal is a normal response with a message, not a rejected call. Code that only catches
    // errors would take it for a success.
    expect(response.message).toBe('内容中有不合适的词语，请修改后再提交')
    const draft = await callApi('getHomeworkDraft', LESSON)
    expect(draft.sensitiveWord).toEqual(['加微信'])
  })

  test('homework can be submitted once', async () => {
    const { callApi } = createStudyServer()
    const firstResponse = await callApi('saveHomework', HOMEWORK)
    const secondResponse = await callApi('saveHomework', HOMEWORK)
    // An empty message means that the homework was accepted. The second call resolves as well, and
    // only its text tells that nothing was submitted.
    expect(firstResponse.message).toBe('')
    expect(secondResponse.message).toBe('作业已提交，不能重复提交')
  })

  test('homework appears in the list of the class, as a record, and as a post', async () => {
    const { db, callApi } = createStudyServer()
    await callApi('saveHomework', HOMEWORK)
    const { homeworkDetailList } = await callApi('courseHomeworkList', LESSON)
    const [latestHomework] = homeworkDetailList! // The newest is the first.
    // The classmate's client needs the same database, or it couldn't find the homework that was
    // just saved.
    const callApiAsClassmate = createApiClient(CLASSMATE_USER, db)
    // `MAIN_STUDENT` names the author whose record is opened. The viewer follows from the client
    // that makes the call.
    const record = await callApiAsClassmate('zarvicRecord', {
      ...MAIN_STUDENT,
      recordId: latestHomework.homeworkId,
      recordType: 'COURSE',
    })
    // The plain text that was submitted comes back as HTML, wrapped in a paragraph.
    expect(record.body).toBe(`<p>${HOMEWORK.content}</p>`)
    // `myStudentId` belongs to the viewer, not to the author, although the request contains the
    // author's ids.
    expect(record.myStudentId).toBe(CLASSMATE_STUDENT_ID)
    // The record and the post have to be linked by the same id. The post is listed because
    // `HOMEWORK` was sent with `POST_RIGHT.LISTED`.
    expect(getLatestPost(db)).toMatchObject({ postId: record.circlePostId, isUnlisted: false })
  })

  test('homework gives points until it is deleted, and can then be submitted again', async () => {
    const { db, callApi, countPoints, loadContent } = createStudyServer()
    const pointsBefore = countPoints()
    await callApi('saveHomework', HOMEWORK)
    expect(countPoints()).toBe(pointsBefore + POINT_RULES.homework.points)

    // Nothing else is posted after the homework, so the latest post is the one that belongs to it.
    const { postId } = getLatestPost(db)
    // Deleting the post is what withdraws the homework: the points go away and the lesson is open
    // for homework again.
    await callApi('deleteCirclePost', { postId })
    expect(countPoints()).toBe(pointsBefore)
    expect((await loadContent(contentId)).homeworkStatus).toBe('NOT_SUBMITTED')

    await callApi('saveHomework', HOMEWORK)
    // The total is compared with the count from before the first submission, so the homework
    // counts once although it was submitted twice.
    expect(countPoints()).toBe(pointsBefore + POINT_RULES.homework.points)
  })

  test('homework counts for the medal of its author until it is deleted', async () => {
    const { db } = createStudyServer()
    const { userId } = getSeedUser(db, CLASSMATE_USER)
    // This is a function because the progress has to be worked out anew after the deletion. A
    // stored medal would keep the old number.
    const countForMedal = () => getStudyMedals(db, userId).find(({ title }) => title === '作业达人')!.progress
    const countBefore = countForMedal()
    // The seed data has to contain homework of this classmate. Without it, the destructuring would
    // throw before anything is deleted.
    const [{ post }] = getStudyRecords(db).submittedHomework.filter(({ student }) => student.userId === userId)
    // The client acts as the author of the post, who deletes it.
    await createApiClient(CLASSMATE_USER, db)('deleteCirclePost', { postId: post.postId })
    expect(countForMedal()).toBe(countBefore - 1)
  })

  test('homework from the older reframe form completes the form, and becomes an unlisted post', async () => {
    const { db, callApi, loadContent } = createStudyServer()
    const reframeForm = CONTENT.reframeFormOfDay7
    // The older form uses the same endpoint as other homework. The resource type tells them apart,
    // and the content can be as short as two characters.
    await callApi('saveHomework', {
      ...MAIN_STUDENT,
      zarvicContentId: reframeForm.contentId,
      courseId: reframeForm.resourceId,
      type: RESOURCE_TYPE.REFRAME_FORM,
      postRight: POST_RIGHT.UNLISTED,
      content: '七步',
    })
    // Submitting is enough to complete the form, with no separate call to report the progress.
    expect((await loadContent(reframeForm.contentId)).completionStatus).toBe('COMPLETED')
    expect(getLatestPost(db).isUnlisted).toBe(true)
  })
})

test('classmates can view a reframe answer only after its author has shared it', async () => {
  const { db, callApi } = createStudyServer()
  const callApiAsClassmate = createApiClient(CLASSMATE_USER, db)
  // The main user submits the answer, so only that user's client can share it below.
  await callApi('submitZarvicTraining', {
    ...MAIN_STUDENT,
    contentId: CONTENT.reframeSceneOfDay8.contentId,
    answersJson: JSON.stringify({ otherPossibilities: '累', newExpression: '歇' }),
  })
  const { records } = await callApi('zarvicStudent', MAIN_STUDENT)
  // The newest record comes first, so this is the answer that was just submitted. Its `sourceId`
  // is the id that the record endpoints expect as `recordId`.
  const [latestRecord] = records
  const recordParams = { ...MAIN_STUDENT, recordId: latestRecord.sourceId, recordType: 'REFRAME_ANSWER' }
  const sharingParams = { ...recordParams, sharedWithClass: true }
  // Before sharing, the classmate can neither read the answer nor share it on the author's behalf.
  // Both attempts have to come before the author's call, which changes the first result.
  await expect(callApiAsClassmate('zarvicRecord', recordParams)).rejects.toThrow('ZV_RECORD_FORBIDDEN')
  await expect(callApiAsClassmate('zarvicTrainingShare', sharingParams)).rejects.toThrow('ZV_RECORD_FORBIDDEN')

  await callApi('zarvicTrainingShare', sharingParams)
  const record = await callApiAsClassmate('zarvicRecord', recordParams)
  // The answers come back as a list, with `otherPossibilities` before `newExpression`.
  expect(record.answers?.map(({ answer }) => answer)).toEqual(['累', '歇'])
})
