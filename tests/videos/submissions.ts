import type { Page } from '@playwright/test'
import { circle, getPost } from '../../server/database/circle/posts.ts'
import { submissionList, type SubmissionCase } from '../support/submissionList.ts'
import { getTopPage, tap } from '../support/pageActions.ts'
import { cell } from './steps.ts'

const COMMENT = '今天早上照着做了一遍，孩子自己打鸡蛋，吃得比平时都香。'.repeat(4)
const REPLY = '明天我们家也试试'
/** The one comment that the video has. */
const ANSWERED = 97_005

async function open(on: Page, button: string) {
  await cell(on).getByRole('button', { name: '评论', exact: true }).click()
  await getTopPage(on).getByRole('button', { name: button, exact: true }).first().click()
}
const form = (button: string, text: string): Omit<SubmissionCase, 'title' | 'endpoint' | 'countReceived'> => ({
  path: '/pages/home/collectDetail/CollectDetail?collectId=7002',
  async fillForm(on) {
    await open(on, button)
    await getTopPage(on).getByRole('textbox').fill(text)
  },
  submit: (on) => tap(on, '发布'),
  draftText: text,
  reopenForm: (on) => open(on, button),
})

export default submissionList([
  {
    ...form('说点什么吧~', COMMENT),
    title: 'a comment on a short video',
    endpoint: 'submitLesson',
    isRepeatable: true,
    countReceived: (db) => circle(db).posts.filter(({ content }) => content === COMMENT).length,
  },
  {
    ...form('回复', REPLY),
    title: 'a reply to such a comment',
    endpoint: 'postComment',
    isRepeatable: true,
    countReceived: (db) => getPost(db, ANSWERED).comments.filter(({ content }) => content === REPLY).length,
  },
])
