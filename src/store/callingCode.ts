import { storage } from '@/platform/storage'

/** The country of a phone number: the chooser leaves it here for the page that opened it. */
interface Country {
  countryName: string
  countryCode: string
}

const KEY = 'countryCode'
export const chooseCountry = (country: Country) => storage.set(KEY, country)
export const chosenCountry = () => storage.get<Country>(KEY)
export const forgetCountry = () => storage.remove(KEY)
