/*
 * Checks through the API that an address saved with `state: 1` takes the default flag from the
 * seeded address and moves to the top of the list.
 */
import { expect, test } from 'vitest'
import { createApiClient } from '../support/apiClient'
import { NEW_ADDRESS, LHASA } from './seedData'

test('a new default address replaces the old one, and is the first in the list', async () => {
  const callApi = createApiClient('customer')
  const { addressId } = await callApi('saveAddress', { ...NEW_ADDRESS, state: 1 })
  const addresses = await callApi('getAddressList')
  expect(addresses.map(({ id, state: isDefault }) => ({ id, isDefault }))).toEqual([
    { id: addressId, isDefault: 1 },
    { id: LHASA.addressId, isDefault: 0 },
  ])
})
