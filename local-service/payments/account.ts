/*
 * Plays the payment provider's side of a school's account: its state, the onboarding page and the
 * adding of a bank account. The state is kept per school, and `update` derives
 * `paymentSetupComplete` on the school's record from it. Any code that changes the account must
 * therefore call `update` afterwards, or the record keeps the old answer.
 */
import { only, records, redirect, refuse, Reply, type Answers } from '../answers'
import type { School } from '../school'

/** How far the school is with its account at the payment provider. */
interface Account {
  isOpen: boolean
  isComplete: boolean
  banks: { id: string; bank_name: string; country: string }[]
}

const bank = { id: 'ba_1Nq7', bank_name: 'Hamburger Sparkasse', country: 'DE' }

/** A school that has not finished its setup lacks its bank account alone. */
const accounts = records(({ record }): Account => ({
  isOpen: true,
  isComplete: true,
  banks: record.paymentSetupComplete ? [bank] : [],
}))

function update(school: School) {
  const { isOpen, isComplete, banks } = accounts(school)
  school.record.paymentSetupComplete = isOpen && isComplete && banks.length > 0
}

/** As the provider describes it. */
function info(school: School) {
  const { isOpen, isComplete, banks } = accounts(school)
  const { name, mainStreet, mainHouseNr, mainPostcode, mainCity } = school.record
  // Collects what is still owed. An incomplete account without a bank lists three entries; one
  // that lacks only its bank lists `external_account`. Payouts need an open account and an empty
  // list.
  const pastDue = [
    ...(isComplete ? [] : ['individual.verification.document', 'company.tax_id']),
    ...(banks.length ? [] : ['external_account']),
  ]
  const line1 = `${mainStreet} ${mainHouseNr}`
  return {
    id: isOpen ? 'acct_1Nq7Nordlicht' : null,
    payouts_enabled: isOpen && !pastDue.length,
    requirements: {
      errors: isComplete ? [] : [{ requirement: 'individual.verification.document' }],
      past_due: pastDue,
    },
    external_accounts: { data: banks },
    business_profile: { name, url: 'https://example.com/nordlicht' },
    company: { address: { line1, line2: null, postal_code: mainPostcode, city: mainCity, country: 'DE' } },
    settings: { payouts: { schedule: { interval: 'weekly', weekly_anchor: 'monday', delay_days: 7 } } },
  }
}

export const paymentAccount = only(['school-administrator'], {
  'GET /stripe/account-info': ({ school }) => info(school),
  'POST /stripe/onboard': ({ origin }) => ({ url: `${origin}/local/onboarding` }),
  'POST /stripe/create-external-account': ({ school, body }) => {
    // Spaces may be typed, but what remains must be a capital DE and 20 digits; check digits are
    // not calculated. The last four digits form the id, so DE89 3704 0044 0532 0130 00 becomes
    // `ba_3000`, while name and country are those of the sample bank.
    const iban = String(body.iban ?? '').replaceAll(' ', '')
    if (!/^DE\d{20}$/.test(iban)) refuse({ iban: 'Diese IBAN ist ungültig.' })
    accounts(school).banks.push({ ...bank, id: `ba_${iban.slice(-4)}` })
    update(school)
  },
})

const page = `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>Onboarding</title>
<form method="post" style="margin: 20vh auto; width: min(320px, 80vw); font: 16px/1.5 system-ui">
  <p>The payment provider asks who the school is.</p>
  <button name="choice" value="complete">Complete</button>
  <button name="choice" value="later">Later</button>
</form></html>`

/** Stands for the provider's own pages. */
export const onboardingPage: Answers = {
  'GET /local/onboarding': () => new Reply(page, { 'content-type': 'text/html; charset=utf-8' }),
  'POST /local/onboarding': ({ school, body }) => {
    const account = accounts(school)
    // Choosing "later" doesn't undo an account that was open and complete. This has to come before
    // `isOpen` is set, because it reads the old value: a closed account that chooses "later" ends
    // up open but incomplete.
    account.isComplete = body.choice === 'complete' || (account.isOpen && account.isComplete)
    account.isOpen = true
    update(school)
    return redirect('/settings/payments')
  },
}

export type PaymentAccount = Partial<Account>

/** Puts the account into a state that a test needs. */
export function setPaymentAccount(school: School, changes: PaymentAccount) {
  // Fields that are left out keep their value, but `banks` replaces the whole list: `{ banks: []
  // }` makes the setup incomplete.
  Object.assign(accounts(school), changes)
  update(school)
}
