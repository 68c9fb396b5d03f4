import { storage } from '@/platform/storage'

/** The country whose calling code belongs to a phone number. The page with all countries stores it for the page that opened it. */
interface Country {
  countryName: string
  countryCode: string
}

const KEY = 'countryCode'
export const chooseCountry = (country: Country) => storage.set(KEY, country)
export const chosenCountry = () => storage.get<Country>(KEY)
export const forgetCountry = () => storage.remove(KEY)
