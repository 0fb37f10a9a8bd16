import { accountsOf } from './accounts'
import { notFound, type Answers } from './answers'

export const messenger: Answers = {
  'GET /messenger/participant/:userId': ({ school, params }) => {
    const account = accountsOf(school).find((one) => one.userId === Number(params.userId))
    if (!account) return notFound()
    const { userId, avatar, firstName, lastName, type } = account
    return { userId, avatar, firstName, lastName, type }
  },
}
