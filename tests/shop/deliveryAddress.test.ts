/** The page of a product shows the delivery address, and the freight for it. */

import { beforeEach, describe, expect, test } from 'vitest'
import { NO_ADDRESS_ID } from '@/apis/records/shopAddresses'
import { back } from '@/navigation'
import { startMockShop, type MockShop } from './mockShop'
import { openProductPage, type ProductPage } from './productPage'
import { CHENGDU, HANGZHOU, PLATE, REMOTE_SURCHARGE, URUMQI } from './seedData'
import { waitForNavigation, waitForServer } from './shopUser'

/** Hangzhou is the user's default address. */
const DELIVERY_TO_HANGZHOU = { region: HANGZHOU.region, freight: `¥${PLATE.freight}` }
const DELIVERY_TO_URUMQI = { region: URUMQI.region, freight: `¥${PLATE.freight + REMOTE_SURCHARGE}` }

// The address page passes one of these to `chooseValue` of the page that has opened it.
const RESULT_OF_SAVING = {
  newAddressId: CHENGDU.addressId,
  fromSaveAddress: true,
  province: '四川省',
  city: '成都市',
  county: '武侯区',
} as const
const RESULT_OF_DELETION = { newAddressId: NO_ADDRESS_ID }

let shop: MockShop
let page: ProductPage
beforeEach(async () => {
  shop = startMockShop()
  page = await openProductPage(PLATE.goodsId)
  await page.addressSheet.open()
})

const getDelivery = () => ({ region: page.shownAddress.value?.regionText, freight: page.freightText.value })

async function chooseUrumqi() {
  page.chooseAddress(URUMQI.addressId)
  await waitForServer()
}

/** Simulates that the user opens the address page, and goes back without a change. */
async function visitAddressPage() {
  void page.openAddressForm()
  await waitForNavigation()
  void back()
  await waitForNavigation()
}

test('the user can choose another address', async () => {
  await chooseUrumqi()
  expect(getDelivery()).toEqual(DELIVERY_TO_URUMQI)
})

// A choice normally lasts until the page is loaded again. But once the user has saved an address on the address page,
// the page keeps that address, or the one that the user chooses later.
test('when the user returns from the address page without a change, the default address is selected again', async () => {
  await chooseUrumqi()
  await visitAddressPage()
  expect(getDelivery()).toEqual(DELIVERY_TO_HANGZHOU)
})

test('no freight is shown if it could not be loaded for the chosen address', async () => {
  shop.dropRequests('getGoodsExpressTemplate')
  await chooseUrumqi()
  expect(getDelivery()).toEqual({ region: URUMQI.region, freight: '' })
})

describe('after the user has saved an address on the address page', () => {
  beforeEach(async () => {
    page.chooseValue(RESULT_OF_SAVING)
    await waitForServer()
  })

  test('this address is selected', () => {
    expect(getDelivery().region).toBe(CHENGDU.region)
  })

  test('an address that the user chooses later stays selected after another visit to the address page', async () => {
    await chooseUrumqi()
    await visitAddressPage()
    expect(getDelivery()).toEqual(DELIVERY_TO_URUMQI)
  })

  test('a freight that could not be loaded is loaded when the user returns from another visit there', async () => {
    shop.dropRequests('getGoodsExpressTemplate')
    await chooseUrumqi()
    shop.clearFaults()
    await visitAddressPage()
    expect(getDelivery()).toEqual(DELIVERY_TO_URUMQI)
  })

  test('the default address is selected again if the user deletes an address', async () => {
    await chooseUrumqi()
    page.chooseValue(RESULT_OF_DELETION)
    await waitForServer()
    expect(getDelivery()).toEqual(DELIVERY_TO_HANGZHOU)
  })
})
