import { expect, type Page } from '@playwright/test'
import type { Database } from '../../server/core/database.ts'
import { questionBank } from '../../server/database/exams/questionBank.ts'
import { getTopPage, tap } from '../support/pageActions.ts'

const QUESTIONS_PER_PAPER = 10

/** Gives the right answers to the user's first paper. The button "提交" remains to be tapped. */
export async function answerPaper(page: Page, db: Database) {
  const questions = questionBank(db).questions.slice(0, QUESTIONS_PER_PAPER)
  for (const [index, { name, rightOptions }] of questions.entries()) {
    await expect(getTopPage(page)).toContainText(`${index + 1}/${QUESTIONS_PER_PAPER}`)
    await getTopPage(page).getByText(name).waitFor()
    for (const { label } of rightOptions) await getTopPage(page).getByText(`：${label}`).click()
    if (rightOptions.length > 1) await tap(page, '确定')
  }
}
