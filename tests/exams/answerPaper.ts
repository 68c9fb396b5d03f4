import { expect, type Page } from '@playwright/test'
import { seedQuestions } from '../../server/database/exams/questionSeeds.ts'
import { getTopPage, tap } from '../support/pageActions.ts'

const QUESTIONS_PER_PAPER = 10

/** Gives the right answers to all questions of a paper. The button "提交" remains to be tapped. */
export async function answerPaper(page: Page) {
  for (let position = 1; position <= QUESTIONS_PER_PAPER; position++) {
    await expect(getTopPage(page)).toContainText(`${position}/${QUESTIONS_PER_PAPER}`)
    const text = await getTopPage(page).innerText()
    const { rightOptions } = seedQuestions.find(({ name }) => text.includes(name))!
    for (const { label } of rightOptions) await getTopPage(page).getByText(`：${label}`).click()
    if (rightOptions.length > 1) await tap(page, '确定')
  }
}
