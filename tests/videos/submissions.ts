import type { Page } from '@playwright/test'
import { circle, getPost } from '../../server/database/circle/posts.ts'
import { submissionList, type SubmissionCase } from '../support/submissionList.ts'
import { onTop, tap } from '../support/onScreen.ts'
import { cell } from './steps.ts'

const COMMENT = '今天早上照着做了一遍，孩子自己打鸡蛋，吃得比平时都香。'.repeat(4)
const REPLY = '明天我们家也试试'
/** The one comment that the video has. */
const ANSWERED = 97_005

async function open(on: Page, button: string) {
  await cell(on).getByRole('button', { name: '评论', exact: true }).click()
  await onTop(on).getByRole('button', { name: button, exact: true }).first().click()
}
const form = (button: string, text: string): Omit<SubmissionCase, 'what' | 'call' | 'count'> => ({
  address: '/pages/home/collectDetail/CollectDetail?collectId=7002',
  async fill(on) {
    await open(on, button)
    await onTop(on).getByRole('textbox').fill(text)
  },
  send: (on) => tap(on, '发布'),
  typed: text,
  open: (on) => open(on, button),
})

export default submissionList([
  {
    ...form('说点什么吧~', COMMENT),
    what: 'a comment on a short video',
    call: 'submitLesson',
    several: true,
    count: (db) => circle(db).posts.filter(({ content }) => content === COMMENT).length,
  },
  {
    ...form('回复', REPLY),
    what: 'a reply to such a comment',
    call: 'postComment',
    several: true,
    count: (db) => getPost(db, ANSWERED).comments.filter(({ content }) => content === REPLY).length,
  },
])
