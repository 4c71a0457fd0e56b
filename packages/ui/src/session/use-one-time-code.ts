import { useState } from "react";
import type { OtpProvider, OtpSent } from "#shared/session/one-time-codes.ts";
import { authApi } from "#ui/api/auth-client.ts";
import { withCountryCode } from "#ui/kit/fields/phone.ts";
import { OTP_RESEND_COOLDOWN_SECONDS, useCountdown } from "#ui/lib/countdown.ts";

/** A code that goes to a mobile number and comes back typed. */
export function useOneTimeCode(known = "") {
  const [phone, setPhone] = useState(known);
  const [code, setCode] = useState("");
  const [provider, setProvider] = useState<OtpProvider>("betterauth");
  const [secondsToResend, startCooldown] = useCountdown(0);
  const number = withCountryCode(phone);
  return {
    /** The national digits as typed, and the number as the server knows it. */
    phone,
    number,
    setPhone,
    code,
    setCode,
    secondsToResend,
    noteSent({ otpProvider }: OtpSent) {
      setProvider(otpProvider);
      startCooldown(OTP_RESEND_COOLDOWN_SECONDS);
    },
    verify: () => authApi.verifyOtpWithProvider(provider, number, code),
  };
}

export type OneTimeCode = ReturnType<typeof useOneTimeCode>;

export const isWholeCode = (code: string) => /^\d{6}$/.test(code);
