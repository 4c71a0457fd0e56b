/*
 * Lists the servers that discovery finds on the network, adds one found by a typed code, and puts
 * the chosen one to use. Both ways meet in the use function, whose answer decides what follows:
 * true ends the screen through onPaired, false shows an error, and an object is a question that
 * brings up the manager's approval form. That form calls use again with the same server and the
 * approval. The list belongs to the screen and is filled by both the search and the code form, in
 * whichever order they finish.
 */
import { type FormEvent, useEffect, useState } from "react";
import type { ServerCandidate } from "#shared/server/candidates.ts";
import type { ApprovalQuestion, ManagerApproval } from "#shared/staff/manager-approval.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { SubmitButton } from "#ui/kit/button/submit-button.tsx";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { FirstRunBackButton } from "./back-button.tsx";
import { ManagerApprovalForm } from "./manager-approval.tsx";
import { SetupColumn } from "./setup-column.tsx";

const PAIRING_CODE_INPUT_MAX = 40;

/**
 * The keys are the texts with which pair can answer instead of a server; CodeForm takes the type
 * of its error state from them.
 */
const CODE_ERRORS = { "bad-code": "setup.badCode", "no-answer": "setup.noAnswer" } as const;

/** Those of the first list stand first, and for themselves where both have them. */
const joined = (first: ServerCandidate[] | null, more: ServerCandidate[] | null) => [
  ...(first ?? []),
  ...(more ?? []).filter(({ origin }) => !first?.some((known) => known.origin === origin)),
];

interface ServerSetupScreenProps {
  /** The counter knows its server now. */
  onPaired: () => void;
  /** Where somebody came here by choice. */
  onBack?: () => void;
}

/** Finds the shop's server on the local network, or by the code that it shows. */
export function ServerSetupScreen({ onPaired, onBack }: ServerSetupScreenProps) {
  const { discovery } = usePlatform();
  /** Null while the network is being searched. */
  const [candidates, setCandidates] = useState<ServerCandidate[] | null>(null);
  // Its value is not shown anywhere; raising it makes the effect run again.
  const [searches, setSearches] = useState(0);
  // Set when use answers false or fails, and cleared by the next other answer.
  const [isNotKept, setNotKept] = useState(false);
  /** The server that was chosen, and who may approve that. */
  const [asked, setAsked] = useState<{ server: ServerCandidate; question: ApprovalQuestion } | null>(null);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each further search counts as one.
  useEffect(() => {
    // A search cannot be called off, so a late result from an earlier one, or from after the
    // screen has gone, is ignored through this flag.
    let isCurrent = true;
    // Brings back the searching state, which also drops servers that an earlier code had added.
    setCandidates(null);
    discovery.browse().then((found) => {
      // Reads the list as it is when the search ends. If a code has meanwhile found A and the
      // search returns A and B, the result is A as the code found it, then B.
      if (isCurrent) setCandidates((byCode) => joined(byCode, found));
    });
    return () => {
      isCurrent = false;
    };
  }, [discovery, searches]);

  // Serves the first attempt and each approval alike. It does not reject when discovery does, so
  // the approval form can await it and reset itself.
  async function use(server: ServerCandidate, approval?: ManagerApproval) {
    // Spread into the call, so that without an approval use receives one argument and not a second
    // one that is undefined.
    const given = approval ? [approval] : [];
    const answer = await discovery.use(server.origin, ...given).catch(() => false);
    // After a wrong PIN the answer is a new question with a refusal. The form stays mounted and
    // keeps the chosen person; with true or false it closes.
    setAsked(typeof answer === "object" ? { server, question: answer } : null);
    setNotKept(answer === false);
    if (answer === true) onPaired();
  }

  async function addByCode(candidate: ServerCandidate) {
    // The new entry goes first and replaces a known one of the same origin. During a search the
    // list was null, so this also ends the searching display early; the search result is merged in
    // later.
    setCandidates((known) => joined([candidate], known));
    // Awaited, so that the Connect button goes on showing its loading state until the server has
    // been taken or refused.
    if (candidate.usable) await use(candidate);
  }

  // Replaces the whole screen, so CodeForm is unmounted and a typed code is gone after going back.
  // The list of servers is kept, because its state lives in this component.
  if (asked) {
    return (
      <SetupColumn>
        <ManagerApprovalForm
          title={translate("setup.approve.title")}
          body={translate("setup.approve.body")}
          question={asked.question}
          onApprove={(approval) => use(asked.server, approval)}
          onBack={() => setAsked(null)}
        />
      </SetupColumn>
    );
  }
  return (
    <SetupColumn>
      <header className="flex flex-col gap-1">
        <h1 className="text-figure font-semibold">{translate("setup.title")}</h1>
        <p className="text-ink-2">{translate("setup.subtitle")}</p>
      </header>
      <section className="flex flex-col gap-2">
        <div className="flex items-baseline justify-between">
          <h2 className="text-read font-semibold">{translate("setup.found")}</h2>
          {candidates && (
            <LinkButton onClick={() => setSearches((count) => count + 1)} guide="setup.server.search-again">
              {translate("setup.searchAgain")}
            </LinkButton>
          )}
        </div>
        <FoundServers candidates={candidates} onUse={(server) => void use(server)} />
        <ErrorLine error={isNotKept ? translate("common.errorGeneric") : null} />
      </section>
      <CodeForm onFound={addByCode} />
      {onBack && <FirstRunBackButton onClick={onBack} />}
    </SetupColumn>
  );
}

interface FoundServersProps {
  candidates: ServerCandidate[] | null;
  onUse: (candidate: ServerCandidate) => void;
}

/**
 * Tells null from empty: null means the search is still running, an empty list that it ended
 * without a server.
 */
function FoundServers({ candidates, onUse }: FoundServersProps) {
  if (!candidates) {
    return (
      <p role="status" className="flex items-center gap-2 text-ink-2">
        <Spinner size="sm" />
        {translate("setup.searching")}
      </p>
    );
  }
  if (candidates.length === 0) {
    return (
      <div className="flex flex-col gap-1">
        <p className="font-medium">{translate("setup.none")}</p>
        <p className="text-ink-2">{translate("setup.noneHelp")}</p>
      </div>
    );
  }
  return (
    <ul className="flex flex-col border-t border-line">
      {candidates.map((candidate) => (
        <ServerCandidateRow key={candidate.origin} candidate={candidate} onUse={onUse} />
      ))}
    </ul>
  );
}

/**
 * Turns a typed code into a server and leaves the rest to onFound. Only the errors of the code
 * itself are shown here; a failure to use the server appears under the list.
 */
function CodeForm({ onFound }: { onFound: (candidate: ServerCandidate) => Promise<void> }) {
  const { discovery } = usePlatform();
  const [code, setCode] = useState("");
  const [error, setError] = useState<keyof typeof CODE_ERRORS | null>(null);
  const [isPairing, setPairing] = useState(false);

  async function connect(event: FormEvent) {
    event.preventDefault();
    // Enter submits the form as well as the button does, so a blank code and a pairing that is
    // still running are stopped here too.
    if (!code.trim() || isPairing) return;
    setError(null);
    setPairing(true);
    try {
      // The code goes on as it was typed; the trimming above only tests whether it is blank.
      const answer = await discovery.pair(code);
      // A text is the key of an error, while an object is the server that was found, usable or
      // not.
      if (typeof answer === "string") setError(answer);
      else await onFound(answer);
    } finally {
      // In a finally block, so the button is released even when pair or onFound throws.
      setPairing(false);
    }
  }

  return (
    <form noValidate className="flex flex-col gap-3 border-t border-line pt-4" onSubmit={connect}>
      <h2 className="text-read font-semibold">{translate("setup.codeSection")}</h2>
      <TextField
        label={translate("setup.codeLabel")}
        hint={translate("setup.codeHelp")}
        error={error ? translate(CODE_ERRORS[error]) : undefined}
        inputSize="lg"
        mono
        maxLength={PAIRING_CODE_INPUT_MAX}
        autoCapitalize="characters"
        spellCheck={false}
        placeholder={translate("setup.codePlaceholder")}
        value={code}
        onChange={(text) => {
          // An error concerns the code that was sent, so it goes as soon as the text changes.
          setCode(text);
          setError(null);
        }}
        guide="setup.server.code-input"
      />
      <SubmitButton disabled={!code.trim()} loading={isPairing} guide="setup.server.connect">
        {translate(isPairing ? "setup.connecting" : "setup.connect")}
      </SubmitButton>
    </form>
  );
}

interface ServerCandidateRowProps {
  candidate: ServerCandidate;
  onUse: (candidate: ServerCandidate) => void;
}

/**
 * An unusable server stays visible but dimmed and without a button, so that its reason can be
 * read. The reason becomes part of the translation key, so each possible reason needs a text under
 * setup.reason.
 */
function ServerCandidateRow({ candidate, onUse }: ServerCandidateRowProps) {
  const { host, port, appVersion, usable, reason, via } = candidate;
  // The version is handed to translate, which fills it into the text.
  const version = translate("setup.version", { version: appVersion });
  return (
    <li className="flex items-center gap-3 border-b border-line py-2 last:border-b-0">
      <Icon name={usable ? "shield" : "alertCircle"} className={classList(!usable && "text-ink-3")} />
      <div className={classList("min-w-0 flex-1", !usable && "text-ink-3")}>
        <p className="font-medium">{`${host}:${port}`}</p>
        <p className="text-label text-ink-3">
          {`${version} · ${translate(via === "mdns" ? "setup.viaMdns" : "setup.viaCode")}`}
        </p>
        {reason && <p className="text-label text-warning-ink">{translate(`setup.reason.${reason}`)}</p>}
      </div>
      {usable && (
        <Button variant="ghost" onClick={() => onUse(candidate)} guide="setup.server.use">
          {translate("setup.useThis")}
        </Button>
      )}
    </li>
  );
}
