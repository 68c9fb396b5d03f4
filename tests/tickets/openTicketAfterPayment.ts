import type { Page } from '@playwright/test'
import { tapOnScreen } from '../support/pageActions.ts'

/** Opens the ticket from the result page. That page first asks the user whether they want to help run the class. */
export async function openTicketAfterPayment(page: Page) {
  await page.getByRole('alertdialog').getByRole('button', { name: '否' }).click()
  await tapOnScreen(page, '查看门票')
}
