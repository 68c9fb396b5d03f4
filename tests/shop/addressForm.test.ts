/*
 * Saves one new address twice through the form, with the first response lost, and then checks in
 * the server's database that only one record was created.
 */
import { expect, test } from 'vitest'
import { useAddressForm } from '@/pages/shoping/address/useAddressForm'
import { getAllAddresses } from '../../server/database/shop/addresses'
import { startMockShop } from './mockShop'
import { getToastText, openPage, waitForServer } from './shopUser'

const BEIJING = { names: ['北京市', '北京市', '东城区'], provinceCode: '11', cityCode: '1101', countyCode: '110101' }

test('if the response to a new address is lost, a correction changes this address and adds no second one', async () => {
  const shop = startMockShop()
  const addressCount = getAllAddresses(shop.db).length
  const { form, setRegion, save } = await openPage('pages/shoping/address/Address', () => useAddressForm())
  Object.assign(form.value, { name: '晨晨爸爸', phone: '13800001001', address: '桂花苑一号院' })
  setRegion(BEIJING)
  shop.dropResponses('saveAddress')
  shop.dropRequests('getAddressList') // So the app can't find out whether the address was saved.
  void save()
  await waitForServer()
  expect(getToastText()).toBe('网络异常，暂时不知道是否保存成功，请稍后再试')

  shop.clearFaults()
  form.value.address = '桂花苑二号院'
  void save()
  await waitForServer()
  // Relies on the server appending new addresses, so everything from the old count onwards was
  // created here. `toMatchObject` also compares array lengths, so a second record would fail this
  // check even if the first one were correct.
  const newAddresses = getAllAddresses(shop.db).slice(addressCount)
  expect(newAddresses).toMatchObject([{ street: '桂花苑二号院' }])
})
