import type { Page } from '@playwright/test'
import { getCircle, getPost } from '../../server/database/circle/posts.ts'
import { getTopPage, tap } from '../support/pageActions.ts'
import { submissionList, type SubmissionCase } from '../support/submissionList.ts'
import { getVideoButton, LONG_COMMENT } from './feedActions.ts'

const REPLY = '明天我们家也试试'
/** The only comment on the video. */
const COMMENT_ID = 97_005

/** Opens the comments on the video, and then the form with the given button. */
async function openForm(page: Page, buttonName: string) {
  await getVideoButton(page, '评论').click()
  await getTopPage(page).getByRole('button', { name: buttonName, exact: true }).first().click()
}

const createSubmission = (
  buttonName: string,
  text: string,
): Omit<SubmissionCase, 'title' | 'endpoint' | 'countReceived'> => ({
  path: '/pages/home/collectDetail/CollectDetail?collectId=7002',
  async fillForm(page) {
    await openForm(page, buttonName)
    await getTopPage(page).getByRole('textbox').fill(text)
  },
  submit: (page) => tap(page, '发布'),
  draftText: text,
  reopenForm: (page) => openForm(page, buttonName),
  isRepeatable: true,
})

export default submissionList([
  {
    ...createSubmission('说点什么吧~', LONG_COMMENT),
    title: 'a comment on a short video',
    endpoint: 'submitLesson',
    countReceived: (db) => getCircle(db).posts.filter(({ content }) => content === LONG_COMMENT).length,
  },
  {
    ...createSubmission('回复', REPLY),
    title: 'a reply to a comment on a short video',
    endpoint: 'postComment',
    countReceived: (db) => getPost(db, COMMENT_ID).comments.filter(({ content }) => content === REPLY).length,
  },
])
