import { expect, type Page } from '@playwright/test'
import { tap } from '../support/pageActions.ts'

/** Sends the text in the sheet for comments, which has to be open, and waits until the sheet has closed. */
export async function sendComment(page: Page, text: string) {
  await page.getByLabel('评论内容').fill(text)
  await tap(page, '发送')
  await expect(page.getByRole('dialog', { name: '写评论' })).toBeHidden()
}
