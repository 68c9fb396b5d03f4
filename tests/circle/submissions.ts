/** The forms of the learning circle. `SubmissionCase` explains the fields. */

import type { Page } from '@playwright/test'
import { getAllPosts, getPost } from '../../server/database/circle/posts.ts'
import { addPhotos } from '../support/album.ts'
import { getTopPage, tap } from '../support/pageActions.ts'
import { defineSubmissions } from '../support/defineSubmissions.ts'
import { getFirstCommentPath, SLEEP_POST_ID, SLEEP_POST_PATH } from './seedPosts.ts'

/**
 * Describes three forms as data: a comment, a reply and a new post. Each entry tells where the
 * form is, how to fill and send it, and how to count in the server's database what has arrived.
 * The comment and the reply are written in sheets that have to be opened before there is a text
 * field to fill, so these entries also say how to reopen them.
 */
const getTextField = (page: Page) => getTopPage(page).getByRole('textbox')

const openCommentSheet = (page: Page) => tap(page, '说点什么吧~')
const openReplySheet = (page: Page) => tap(page, '回复TA')

const COMMENT_TEXT = '说得真好，我也试试'
const REPLY_TEXT = '谢谢你的鼓励'
const POST_TEXT = '今天全家早睡'

export default defineSubmissions([
  {
    title: 'a comment on a post',
    path: SLEEP_POST_PATH,
    async fillForm(page) {
      await openCommentSheet(page)
      await getTextField(page).fill(COMMENT_TEXT)
    },
    submit: (page) => tap(page, '发送'),
    endpoint: 'postComment',
    isRepeatable: true,
    // Includes the comments of the seed data, so only the increase tells what was sent.
    countSubmissions: (db) => getPost(db, SLEEP_POST_ID).comments.length,
    draftText: COMMENT_TEXT,
    reopenForm: openCommentSheet,
  },
  {
    title: 'a reply to a comment',
    // A function, because the ids of the comment and the forum are read from the database.
    path: (db) => getFirstCommentPath(db, SLEEP_POST_ID),
    async fillForm(page) {
      await openReplySheet(page)
      await getTextField(page).fill(REPLY_TEXT)
    },
    submit: (page) => tap(page, '发送'),
    endpoint: 'replyComment',
    // Must look at the same comment that the path opens, the first one.
    countSubmissions: (db) => getPost(db, SLEEP_POST_ID).comments[0].replies.length,
    draftText: REPLY_TEXT,
    reopenForm: openReplySheet,
  },
  {
    title: 'a post with a picture',
    path: '/pages/cycle/issueTrends/IssueTrends',
    async fillForm(page) {
      await tap(page, '选择要发布的版块')
      await getTopPage(page).getByText('睡眠小屋').click()
      await getTextField(page).fill(POST_TEXT)
      await addPhotos(page, 1)
    },
    submit: (page) => tap(page, '发布'),
    endpoint: 'saveLearningCircle',
    // The new post's id isn't known in advance, so its exact text identifies it.
    countSubmissions: (db) => getAllPosts(db).filter(({ content }) => content === POST_TEXT).length,
    draftText: POST_TEXT,
  },
])
