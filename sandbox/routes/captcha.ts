import { randomUUID } from 'node:crypto'
import { drawCaptcha } from '../captchaPictures.ts'
import type { Route } from '../router.ts'
import { filled, matching, oneOf, optional } from '../shapes.ts'
import { targetName } from '../verificationCodes.ts'
import type { World } from '../worlds.ts'

/** The captcha's proofs that were already used. Each proof is valid only once. */
const createSpentProofs = () => new Set<string>()

/** Whether the proof shows that the user has solved the puzzle (see sandbox/captcha.js), and wasn't used before. */
function isGoodProof(world: World, proof: string, sceneId: string): boolean {
  const spent = world.data(createSpentProofs)
  const [scene, result] = proof.split('.')
  const good = scene === sceneId && result === 'solved' && !spent.has(proof)
  spent.add(proof)
  return good
}

interface ProofCheck {
  sceneId: string
  captchaVerifyParam: string
  type: string
  email?: string
  phone?: string
  regionCode?: string
}

export const captchaRoutes: readonly Route[] = [
  { method: 'GET', path: '/api/captcha/get', anyone: true, answer: drawCaptcha },
  {
    method: 'POST',
    path: '/api/captcha/aliyun/verify',
    anyone: true,
    body: {
      sceneId: filled,
      captchaVerifyParam: filled,
      type: oneOf('login', 'register', 'reset_pwd'),
      email: optional(filled),
      phone: optional(matching(/^\d{5,20}$/)),
      regionCode: optional(matching(/^\+?\d{1,5}$/)),
    },
    answer: ({ body, world }) => {
      const { sceneId, captchaVerifyParam, type, email, phone = '', regionCode = '' } = body as ProofCheck
      if (!isGoodProof(world, captchaVerifyParam, sceneId)) return { verifyResult: false }
      const captchaTicket = randomUUID()
      const target = targetName(email ? { email } : { phone, regionCode })
      world.tickets.set(captchaTicket, { target, type })
      return { verifyResult: true, captchaTicket }
    },
  },
]
