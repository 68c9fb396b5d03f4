import type { Page } from '@playwright/test'
import { tapAnywhere } from '../support/pageActions.ts'

/** Opens the ticket from the result page. Before that, a user who has paid is asked whether they want to help run the class. */
export async function openTicketAfterPayment(page: Page) {
  await page.getByRole('alertdialog').getByRole('button', { name: '否' }).click()
  await tapAnywhere(page, '查看门票')
}
