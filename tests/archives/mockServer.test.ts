import { expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { createApiClient } from '../support/apiClient'

const person = {
  name: '何青',
  phone: '13611112222',
  sex: 2,
  birthDate: 0,
  code: '[330000,330100,null]',
  detailedAddress: '文三路',
}
const answers = (...contents: unknown[]) =>
  JSON.stringify(contents.map((content, place) => ({ id: place + 1, content })))
const entry = { ...person, enable: 1, fillInOptionList: answers(0, '1,3', '聊了吃饭') }

test('a draft shows in no list, comes back with the questionnaire, and ends with its submission', async () => {
  const callApi = createApiClient('main')
  const count = async () => (await callApi('getArchivesList')).archivesNumber!
  const before = await count()
  await callApi('archivesAddOrUpdate', { name: '何', enable: 2, fillInOptionList: answers(2) })
  expect(await count()).toBe(before)
  expect(await callApi('fillInArchives')).toMatchObject({
    consultInfo: { consultName: '何' },
    archivesVOList: { 0: { fillInOptionList: '2' } },
  })

  const { id } = await callApi('archivesAddOrUpdate', entry)
  expect([await count(), (await callApi('fillInArchives')).archivesContentId]).toEqual([before + 1, 0])
  expect(await callApi('archivesAddOrUpdate', { ...entry, name: '别的名字' })).toEqual({ state: 2, id })
  expect(await count()).toBe(before + 1)
  expect((await callApi('fillInArchives', { id: 602 })).archivesContentId).not.toBe(0)
})

test('it refuses strangers, the consultees of others and missing answers', async () => {
  const db = new Database()
  const other = createApiClient('customer', db)
  await expect(other('fillInArchives')).rejects.toThrow('您还不是志愿者')
  await other('addOrUpdateVlVolunteerInfo', person)
  await expect(other('getConsultContent', { id: 601 })).rejects.toThrow('咨询者不存在')
  await expect(other('getConsultContentInfo', { id: 60100 })).rejects.toThrow('咨询者不存在')
  await expect(other('archivesAddOrUpdate', { ...entry, fillInOptionList: answers(0, '') })).rejects.toThrow('必填')
})
