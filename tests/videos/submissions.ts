/** The forms for comments on short videos, and for replies to them. */

import type { Page } from '@playwright/test'
import { getAllPosts } from '../../server/database/circle/posts.ts'
import { getTopPage, tap } from '../support/pageActions.ts'
import { defineSubmissions, type SubmissionCase } from '../support/defineSubmissions.ts'
import { getVideoButton, VALID_COMMENT, VIDEOS } from './feedActions.ts'

const REPLY = '明天我们家也试试'

/** Opens the comments on the video, and then the form with the given button. To reply, it takes the first comment. */
async function openForm(page: Page, buttonName: string) {
  await getVideoButton(page, '评论').click()
  await getTopPage(page).getByRole('button', { name: buttonName, exact: true }).first().click()
}

interface CommentCase extends Pick<SubmissionCase, 'title' | 'endpoint' | 'countSubmissions'> {
  /** The button that opens the form. */
  buttonName: string
  text: string
}

const createCase = ({ buttonName, text, ...testCase }: CommentCase): SubmissionCase => ({
  ...testCase,
  path: `/pages/home/collectDetail/CollectDetail?collectId=${VIDEOS.breakfast.id}`,
  async fillForm(page) {
    await openForm(page, buttonName)
    await getTopPage(page).getByRole('textbox').fill(text)
  },
  submit: (page) => tap(page, '发布'),
  draftText: text,
  reopenForm: (page) => openForm(page, buttonName),
  isRepeatable: true,
})

export default defineSubmissions([
  createCase({
    title: 'a comment on a short video',
    buttonName: '说点什么吧~',
    text: VALID_COMMENT,
    endpoint: 'submitLesson',
    // The server stores comments on short videos as posts, and replies to them as comments on these posts.
    countSubmissions: (db) => getAllPosts(db).filter(({ content }) => content === VALID_COMMENT).length,
  }),
  createCase({
    title: 'a reply to a comment on a short video',
    buttonName: '回复',
    text: REPLY,
    endpoint: 'postComment',
    countSubmissions(db) {
      const replies = getAllPosts(db).flatMap(({ comments }) => comments)
      return replies.filter(({ content }) => content === REPLY).length
    },
  }),
])
