import { beforeEach, expect, test } from 'vitest'
import { NO_ADDRESS_ID } from '@/apis/records/shop'
import { back } from '@/navigation'
import { useGoodsPage } from '@/pages/shoping/shopDetail/useGoodsPage'
import { CHENGDU, HANGZHOU, PLATE, URUMQI } from './seedData'
import { connectToShop, openPage, waitForNavigation, waitForServer } from './shopUser'

/** The page of the goods shows the address for the delivery, with the freight for this address. */

const AT_HOME = { region: HANGZHOU.region, freight: '¥8.5' }
const IN_URUMQI = { region: URUMQI.region, freight: '¥18.5' }
const SAVED_ADDRESS = {
  newAddressId: CHENGDU.addressId,
  fromSaveAddress: true,
  province: '四川省',
  city: '成都市',
  county: '武侯区',
} as const

let shop: ReturnType<typeof connectToShop>
let page: ReturnType<typeof useGoodsPage>
beforeEach(async () => {
  shop = connectToShop()
  const openGoods = () => useGoodsPage(String(PLATE.goodsId))
  page = await openPage('pages/shoping/shopDetail/ShopDetail', openGoods, { id: PLATE.goodsId })
  await page.addressSheet.open()
})

const getDelivery = () => ({ region: page.shownAddress.value?.region, freight: page.freightText.value })

async function chooseUrumqi() {
  page.chooseAddress(URUMQI.addressId, page.addressSheet.getAddress(URUMQI.addressId))
  await waitForServer()
}
/** The user opens the address page, and goes back without a change. */
async function visitAddressPage() {
  void page.openAddressForm()
  await waitForNavigation()
  void back()
  await waitForNavigation()
}

test('the user can choose another address', async () => {
  await chooseUrumqi()
  expect(getDelivery()).toEqual(IN_URUMQI)
})

test('when the user returns from the address page, the default address is chosen again', async () => {
  await chooseUrumqi()
  await visitAddressPage()
  expect(getDelivery()).toEqual(AT_HOME)
})

test('while the freight for the chosen address is unknown, none is shown', async () => {
  shop.loseRequests('getGoodsExpressTemplate')
  await chooseUrumqi()
  expect(getDelivery()).toEqual({ region: URUMQI.region, freight: '' })
})

test('after the user has saved an address, a later choice stays until an address is deleted', async () => {
  page.chooseValue(SAVED_ADDRESS)
  await waitForServer()
  shop.loseRequests('getGoodsExpressTemplate')
  await chooseUrumqi()
  shop.endProblems()
  await visitAddressPage()
  expect(getDelivery()).toEqual(IN_URUMQI)

  page.chooseValue({ newAddressId: NO_ADDRESS_ID })
  await waitForServer()
  expect(getDelivery()).toEqual(AT_HOME)
})
