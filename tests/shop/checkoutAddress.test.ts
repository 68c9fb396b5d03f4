/** Which address the checkout page chooses for an order, and what happens while its freight is loading. */

import { beforeEach, describe, expect, test } from 'vitest'
import { NO_ADDRESS_ID } from '@/apis/records/shopAddresses'
import { back, push } from '@/navigation'
import { getAllAddresses, type Address } from '../../server/database/shop/addresses'
import { advanceTime } from '../support/clock'
import { openCheckoutPage, type CheckoutPage } from './checkoutPage'
import { startMockShop, type MockShop } from './mockShop'
import { HANGZHOU, PLATE, REMOTE_SURCHARGE, URUMQI } from './seedData'
import { getToastText, returnToApp, waitForNavigation } from './shopUser'

const DELIVERY_TO_HANGZHOU = { addressId: HANGZHOU.addressId, freight: PLATE.freight }
const DELIVERY_TO_URUMQI = { addressId: URUMQI.addressId, freight: PLATE.freight + REMOTE_SURCHARGE }

/** The address page passes this to `chooseValue` after the user has saved the address there. */
const RESULT_OF_SAVING = { newAddressId: HANGZHOU.addressId, fromSaveAddress: true } as const

test('a saved address is used, even if the amounts for the previous one arrive late', async () => {
  const shop = startMockShop()
  const page = await openCheckoutPage(PLATE.skuId, { newAddressId: URUMQI.addressId })
  shop.delayRequests('getConfirmAnOrderTemplate', 1000)
  void page.reloadPreview() // Requests the amounts for Ürümqi.

  // Meanwhile, the user saves an address in Hangzhou on the address page.
  void push('pages/shoping/address/Address')
  await waitForNavigation()
  page.chooseValue(RESULT_OF_SAVING)

  await advanceTime(1000) // Now the late response arrives.
  shop.clearFaults()
  void back()
  await waitForNavigation()
  expect(page.getDelivery()).toEqual(DELIVERY_TO_HANGZHOU)
})

describe('if the only address, in Ürümqi, is not the default one', () => {
  let shop: MockShop
  let page: CheckoutPage
  let hangzhouAddress: Address

  beforeEach(async () => {
    shop = startMockShop()
    const addresses = getAllAddresses(shop.db)
    const findAddress = (id: number) => addresses.find(({ addressId }) => addressId === id)!
    hangzhouAddress = findAddress(HANGZHOU.addressId)
    addresses.splice(0, addresses.length, findAddress(URUMQI.addressId))
    page = await openCheckoutPage(PLATE.skuId, { newAddressId: NO_ADDRESS_ID })
  })

  /** Adds a second address on the server, and drops the app's requests for its freight. */
  function addHangzhouWithoutFreight() {
    getAllAddresses(shop.db).push({ ...hangzhouAddress, isDefault: false })
    shop.dropRequests('getConfirmAnOrderTemplate')
  }

  test('the only address is used', () => {
    expect(page.getDelivery()).toEqual(DELIVERY_TO_URUMQI)
  })

  test('the only address stays selected if the freight for another one cannot be loaded', async () => {
    addHangzhouWithoutFreight()
    await page.chooseAddress(HANGZHOU.addressId)
    expect(getToastText()).toBe('网络异常，请稍后再试!')
    expect(page.getDelivery()).toEqual(DELIVERY_TO_URUMQI)
  })

  test('the user cannot pay after saving another one, until the freight for it has loaded', async () => {
    addHangzhouWithoutFreight()
    page.chooseValue(RESULT_OF_SAVING)
    await returnToApp() // The page tries to load the freight whenever it is shown.
    await page.openPaymentSheet()
    expect(page.purchase.sheetOffer).toBeUndefined()

    shop.clearFaults()
    await page.reloadPreview()
    await page.openPaymentSheet()
    expect(page.getDelivery()).toEqual(DELIVERY_TO_HANGZHOU)
    // 50 yuan for the plate and 8.50 for the freight, minus the 30 yuan that the user's beans pay.
    expect(page.purchase.sheetOffer?.priceInfo.price).toBe('28.5')
  })
})
