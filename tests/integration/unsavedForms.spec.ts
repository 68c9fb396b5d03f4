/**
 * The forms for classes, trainings, refresher tickets and exams contain personal details or photos. The app must not
 * store these, so it asks before the user leaves such a form and loses them.
 */

import type { Page } from '@playwright/test'
import { OFFLINE_ACTIVITY_ID } from '../../server/database/practice/activitySeeds.ts'
import { TRAINING_ID } from '../../server/database/training/trainingSeeds.ts'
import { createPhoto, pickFiles } from '../support/album.ts'
import { expect, test } from '../support/app.ts'
import { getTopPage, tapOnScreen, tapBack } from '../support/pageActions.ts'
import { ALBUM_ALLOWED } from '../support/pictures.ts'
import { profilePage } from '../support/routes.ts'
import { classSignUpPage, retrainPage } from '../tickets/routes.ts'
import { NEW_BUYER } from '../training/newPeople.ts'
import { signUpPage } from '../training/routes.ts'

const enterName = (page: Page) => getTopPage(page).getByRole('textbox', { name: '姓名' }).fill(NEW_BUYER.name)

async function addPhoto(page: Page) {
  await pickFiles(page, () => tapOnScreen(page, '上传一寸照片'), createPhoto('portrait'))
  await getTopPage(page).getByAltText('上传一寸照片').waitFor()
}

const FORMS = [
  { product: 'a class', path: classSignUpPage(OFFLINE_ACTIVITY_ID.NEXT), changeForm: enterName },
  { product: 'a training', path: signUpPage(TRAINING_ID.ON_SALE), changeForm: enterName },
  { product: 'a refresher ticket', path: retrainPage(OFFLINE_ACTIVITY_ID.NEXT), changeForm: enterName },
  {
    product: 'an exam',
    path: profilePage('examRegistration/practicalClass/addRegInfo?certExamId=1'),
    changeForm: addPhoto,
  },
]

for (const { product, path, changeForm } of FORMS) {
  test(`the form for ${product} asks before the user leaves it`, async ({ startApp }) => {
    // The form for the exam needs access to the photo album.
    const page = await startApp({ path, user: 'newcomer', localStorage: ALBUM_ALLOWED })
    await changeForm(page)
    await tapBack(page)
    await expect(page.getByRole('alertdialog')).toContainText('不会保留')
    await tapOnScreen(page, '继续填写')
    await tapBack(page)
    await tapOnScreen(page, '离开')
    await expect(page).toHaveURL(/index\/Index/)
  })
}
