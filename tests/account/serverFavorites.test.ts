import { expect, test } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { createApiClient } from '../support/apiClient'

test('the mock server lists and plays favorites with the latest first', async () => {
  const callApi = createApiClient('customer')
  for (const id of [3005, 3001, 3009]) await callApi('addFavorites', { type: 'audio', id })
  const { audioPageInfo } = await callApi('favoritesList', { type: 'audio', pageNumber: 1, pageSize: 2 })
  expect(audioPageInfo).toMatchObject({ total: 3, audioList: [{ audioId: 3009 }, { audioId: 3001 }] })
  const neighbors = await callApi('audioPlayNext', { type: ITEM_TYPE.FAVORITE_AUDIO, id: 3001, order: 'desc' })
  expect(neighbors).toMatchObject({ lastOne: 3009, nextOne: 3005 })
})
